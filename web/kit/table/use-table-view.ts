import { computed, ref, toRaw, watch, type Ref } from 'vue'
import { afterNextFrame } from '@/runtime/idle'
import { rpxToPx } from '@/runtime/units'
import { getRangeToRender } from '../long-list/edges'
import { useVisiblePart } from '../long-list/use-visible-part'
import { getVisiblePositions, layOutColumns, findRowsMergedInto, type TableColumn } from './columns'

interface TableOptions {
  data: object[]
  columnList: TableColumn[]
  hasChildHead?: boolean
  needRowspan?: boolean
  cellHeight?: number | string
}

/** Number of rows that are added at a time if the height of the rows is unknown. */
const portion = 100

/** Number of columns that are rendered or removed at a time. */
const groupSize = 4

/** If less than this number of pixels is hidden at the right, the table counts as scrolled to its end. */
const hiddenRest = 30

/** Tables with up to this number of cells render all their columns, so that sideways scrolling is fast. */
const smallTable = 640

/**
 * Determines which rows and columns of a table are rendered. If the row height is known, these are the visible rows and columns and a few
 * more.
 */
export function useTableView(options: TableOptions, body: Ref<HTMLElement | undefined>) {
  const { visible, trackScrollers } = useVisiblePart(body, true)

  /**
   * Converts pixels of a screen that is 375 px wide to pixels of this screen. Reads `visible`, which changes when the phone is
   * rotated.
   */
  const scale = computed(() => visible.value && rpxToPx(2))
  /**
   * Height of a row in pixels; `undefined` if it is unknown. Rows are at least as high as on a screen that is 320 px wide, because text
   * doesn't get smaller on narrower screens.
   */
  const rowHeight = computed(() => Number(options.cellHeight) * Math.max(scale.value, 320 / 375) || undefined)

  // The visible width. It is rounded, because otherwise fractions of a pixel would cause a new layout on each scroll event.
  const room = computed(() => Math.round(visible.value.right - visible.value.left))
  const layout = computed(() =>
    layOutColumns(options.columnList, { hasChildHead: options.hasChildHead, scale: scale.value, room: room.value }),
  )

  /** How many screens of cells are rendered. The first frame renders only the visible cells, later frames also some around them. */
  const screens = ref(1)
  const step = computed(() => (screens.value > 1 ? groupSize : 1))
  watch(
    () => !!options.data.length,
    isThere => {
      if (isThere) afterNextFrame(() => (screens.value = 2))
      else screens.value = 1
    },
    { immediate: true },
  )

  const columns = computed(() => {
    const { edges, fixedWidth, cells } = layout.value
    if (screens.value > 1 && options.data.length * cells.length <= smallTable) return { first: 0, end: cells.length }
    return getRangeToRender(edges, visible.value.left + fixedWidth, visible.value.right, (screens.value - 1) / 2)
  })
  /**
   * The ranges of rendered columns. Neighbouring rows use different ranges, which change at different scroll positions, so that
   * no frame has to render all rows.
   */
  const spans = Array.from({ length: groupSize }, (_, offset) => {
    const first = computed(() => Math.floor((columns.value.first + offset) / step.value) * step.value - offset)
    const end = computed(() => Math.ceil((columns.value.end + offset) / step.value) * step.value - offset)
    return computed(() => ({ first: first.value, end: end.value }))
  })
  const cells = spans.map(span => computed(() => getVisiblePositions(layout.value.cells, span.value, layout.value.edges)))
  const heads = computed(() => getVisiblePositions(layout.value.heads, spans[0]!.value, layout.value.edges))

  const portions = ref(1)
  watch(visible, ({ below }) => {
    if (!rowHeight.value && below < 400 && options.data.length > portions.value * portion) portions.value++
  })

  const viewHeight = computed(() => Math.round(visible.value.bottom - visible.value.top))
  /** Number of rendered rows. It is constant while the user scrolls, so that components are reused. */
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
    return [...findRowsMergedInto(toRaw(options.data), firstRow.value, layout.value.cells), ...inside]
  })
  /** Whether cells may have state, such as a loading picture. Cells with state aren't reused for another row. */
  const hasState = computed(() => options.needRowspan || layout.value.cells.some(({ column }) => column.slots))

  return {
    /** Height of a row in pixels; `undefined` if rows are as high as their content. */
    rowHeight,
    width: computed(() => layout.value.edges.at(-1)!),
    continuesRight: computed(() => visible.value.right > 0 && layout.value.edges.at(-1)! - visible.value.right > hiddenRest),
    heads,
    subHeads: cells[0]!,
    /** Returns the columns to render in a row: the visible ones and a few more, or all if the row height is unknown. */
    positionsOf: (row: number) => (rowHeight.value ? cells[row % groupSize]!.value : layout.value.cells),
    rows,
    /** Returns the key of a row's component. If cells have no state, a component is reused for another row after scrolling. */
    componentKey: (row: number) => (hasState.value ? row : row % renderedCount.value),
    trackScrollers,
  }
}
