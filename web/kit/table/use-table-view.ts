import { computed, ref, toRaw, watch, type Ref } from 'vue'
import { afterNextFrame } from '@/runtime/idle'
import { rpxToPx } from '@/runtime/units'
import { spanAround } from '../long-list/edges'
import { useSeenPart } from '../long-list/use-seen-part'
import { inView, layOut, reachingInto, type TableColumn } from './columns'

interface Given {
  data: object[]
  columnList: TableColumn[]
  hasChildHead?: boolean
  needRowspan?: boolean
  cellHeight?: number | string
}

/** Rows without a given height are drawn so many at a time. */
const portion = 100

const turns = 4

/** What a table draws of its rows and columns: with a given height of cells, what its scrollers show and a little more. */
export function useTableView(given: Given, body: Ref<HTMLElement | undefined>) {
  const { seen, follow } = useSeenPart(body, true)

  /** A column unit in pixels. It is asked for at each look, because the phone may have been turned. */
  const unit = computed(() => seen.value && rpxToPx(2))
  const rowHeight = computed(() => Number(given.cellHeight) * unit.value || undefined)

  // Rounded, or the fractions of a scroll would lay the table out anew at each look.
  const room = computed(() => Math.round(seen.value.right - seen.value.left))
  const layout = computed(() =>
    layOut(given.columnList, { hasChildHead: given.hasChildHead, unit: unit.value, room: room.value }),
  )

  /** The first frame brings only the cells that can be seen; then come more around them, a few rows and columns at a time. */
  const views = ref(1)
  const few = computed(() => (views.value > 1 ? turns : 1))
  watch(() => !!given.data.length, isThere => isThere && afterNextFrame(() => (views.value = 2)), { immediate: true })

  const columns = computed(() => spanAround(layout.value.edges, seen.value.left, seen.value.right, (views.value - 1) / 2))
  /** The columns in view, a few at a time. Rows take turns with that, so that no frame has to draw all of them anew. */
  const spans = Array.from({ length: turns }, (_, turn) => {
    const first = computed(() => Math.floor((columns.value.first + turn) / few.value) * few.value - turn)
    const end = computed(() => Math.ceil((columns.value.end + turn) / few.value) * few.value - turn)
    return computed(() => ({ first: first.value, end: end.value }))
  })
  const cells = spans.map(span => computed(() => inView(layout.value.cells, span.value, layout.value.edges)))
  const heads = computed(() => inView(layout.value.heads, spans[0]!.value, layout.value.edges))

  const portions = ref(1)
  watch(seen, ({ below }) => {
    if (!rowHeight.value && below < 400 && given.data.length > portions.value * portion) portions.value++
  })

  const tall = computed(() => Math.round(seen.value.bottom - seen.value.top))
  /** As many as two views hold. From then on the number stays while they scroll, so that a row that leaves can become one that comes. */
  const held = computed(() => {
    if (!rowHeight.value) return portions.value * portion
    return (Math.floor((views.value * tall.value) / rowHeight.value / few.value) + 1) * few.value
  })
  const firstRow = computed(() => {
    const first = rowHeight.value ? Math.floor((seen.value.top - tall.value / 2) / rowHeight.value) : 0
    return Math.max(0, Math.min(given.data.length - held.value, first))
  })
  const rows = computed(() => {
    const length = Math.min(held.value, given.data.length)
    const inside = Array.from({ length }, (_, place) => firstRow.value + place)
    if (!given.needRowspan || !rowHeight.value || !length) return inside
    return [...reachingInto(toRaw(given.data), firstRow.value, layout.value.cells), ...inside]
  })
  /** What the page draws may hold something of its own, such as a picture on its way: that stays with its row. */
  const staysItself = computed(() => given.needRowspan || layout.value.cells.some(({ column }) => column.slots))

  return {
    /** In pixels; nothing when rows are as high as their content. */
    rowHeight,
    width: computed(() => layout.value.edges.at(-1)!),
    heads,
    subHeads: cells[0]!,
    placesOf: (row: number) => (rowHeight.value ? cells[row % turns]!.value : layout.value.cells),
    /** The rows to draw, by their places. */
    rows,
    keyOf: (row: number) => (staysItself.value ? row : row % held.value),
    follow,
  }
}
