import { computed, ref, toRaw, watch, type Ref } from 'vue'
import { afterNextFrame } from '@/runtime/idle'
import { rpxToPx } from '@/runtime/units'
import { spanAround } from '../long-list/edges'
import { useVisiblePart } from '../long-list/use-visible-part'
import { visiblePositions, layOutColumns, rowsMergedInto, type TableColumn } from './columns'

interface TableOptions {
  data: object[]
  columnList: TableColumn[]
  hasChildHead?: boolean
  needRowspan?: boolean
  cellHeight?: number | string
}

/** Rows of unknown height are rendered in portions of this size. */
const portion = 100

/** Columns are added and removed in groups of this size. Each of so many neighbouring rows does so at another time. */
const groupSize = 4

/** The rows and columns that a table renders. If the row height is known, these are the visible ones and some around them. */
export function useTableView(options: TableOptions, body: Ref<HTMLElement | undefined>) {
  const { visible, follow } = useVisiblePart(body, true)

  /** A column unit in pixels. It depends on `visible` because it changes when the phone is turned. */
  const unit = computed(() => visible.value && rpxToPx(2))
  const rowHeight = computed(() => Number(options.cellHeight) * unit.value || undefined)

  // Rounded, so that fractions of a pixel don't cause a new layout on each scroll event.
  const room = computed(() => Math.round(visible.value.right - visible.value.left))
  const layout = computed(() =>
    layOutColumns(options.columnList, { hasChildHead: options.hasChildHead, unit: unit.value, room: room.value }),
  )

  /** The first frame renders only the visible cells. From the second on, there are more around them. */
  const screens = ref(1)
  const step = computed(() => (screens.value > 1 ? groupSize : 1))
  watch(() => !!options.data.length, isThere => isThere && afterNextFrame(() => (screens.value = 2)), { immediate: true })

  const columns = computed(() => spanAround(layout.value.edges, visible.value.left, visible.value.right, (screens.value - 1) / 2))
  /** The visible columns. Rows change them at different scroll positions, so that no frame has to render all rows again. */
  const spans = Array.from({ length: groupSize }, (_, offset) => {
    const first = computed(() => Math.floor((columns.value.first + offset) / step.value) * step.value - offset)
    const end = computed(() => Math.ceil((columns.value.end + offset) / step.value) * step.value - offset)
    return computed(() => ({ first: first.value, end: end.value }))
  })
  const cells = spans.map(span => computed(() => visiblePositions(layout.value.cells, span.value, layout.value.edges)))
  const heads = computed(() => visiblePositions(layout.value.heads, spans[0]!.value, layout.value.edges))

  const portions = ref(1)
  watch(visible, ({ below }) => {
    if (!rowHeight.value && below < 400 && options.data.length > portions.value * portion) portions.value++
  })

  const viewHeight = computed(() => Math.round(visible.value.bottom - visible.value.top))
  /** The number of rendered rows: constant while scrolling, so that row components are reused. */
  const renderedCount = computed(() => {
    if (!rowHeight.value) return portions.value * portion
    return (Math.floor((screens.value * viewHeight.value) / rowHeight.value / step.value) + 1) * step.value
  })
  const firstRow = computed(() => {
    const first = rowHeight.value ? Math.floor((visible.value.top - viewHeight.value / 2) / rowHeight.value) : 0
    return Math.max(0, Math.min(options.data.length - renderedCount.value, first))
  })
  const rows = computed(() => {
    const length = Math.min(renderedCount.value, options.data.length)
    const inside = Array.from({ length }, (_, place) => firstRow.value + place)
    if (!options.needRowspan || !rowHeight.value || !length) return inside
    return [...rowsMergedInto(toRaw(options.data), firstRow.value, layout.value.cells), ...inside]
  })
  /** Cells rendered by the page may have state, such as a loading picture, so their components aren't reused for other rows. */
  const hasState = computed(() => options.needRowspan || layout.value.cells.some(({ column }) => column.slots))

  return {
    /** In pixels; `undefined` if rows are as high as their content. */
    rowHeight,
    width: computed(() => layout.value.edges.at(-1)!),
    heads,
    subHeads: cells[0]!,
    positionsOf: (row: number) => (rowHeight.value ? cells[row % groupSize]!.value : layout.value.cells),
    /** The indexes of the rows to render. */
    rows,
    componentKey: (row: number) => (hasState.value ? row : row % renderedCount.value),
    follow,
  }
}
