import { normalizeClass } from 'vue'
import { getEdges, type IndexRange } from '../long-list/edges'

export type TableRow = Record<string, unknown>

export interface CellContext<Row extends object = TableRow> {
  rowData: Row
  rowIndex: number
  column: CellColumn
  columnIndex: number
}

type ClassHook = string | ((cell: Partial<CellContext>) => string)

/** Describes a column. Pages can add fields of their own, which slots receive. */
export interface TableColumn {
  key?: string
  dataKey?: string
  title?: string | number
  name?: string
  /** Width in pixels on a screen that is 375 px wide. */
  width?: number | string
  /** Minimum width, in pixels on a screen that is 375 px wide. If the columns don't fill the table, this column grows. */
  minWidth?: number | string
  align?: 'left' | 'center' | 'right'
  fixed?: boolean | string
  /** "selection" for the column with the checkboxes. */
  type?: string
  /** Set if the page renders the cells, with the slot `tdCell`. */
  slots?: unknown
  /** Set if the page renders the header cell, with the slot `thCell`. */
  headerSlotName?: string
  formatter?: (cell: { cellValue: unknown }) => unknown
  /** The number of columns that the header cell spans; 0 hides it. */
  colSpan?: number
  /**
   * Columns in the second header row, below this header cell. The table's body has these columns instead of the column of this cell. Only
   * with `hasChildHead`.
   */
  children?: TableColumn[]
  headerCellClassName?: ClassHook
  cellClassName?: ClassHook
  /** The current sort order. The header cell of a column with this field can be tapped. */
  sort?: 'asc' | 'desc' | 'none'
  [field: string]: unknown
}

/** Functions of a table that its page can call: `const table = ref<TableControls>()`. */
export interface TableControls {
  /** Selects exactly the rows with these indexes. No event is emitted. */
  tickRows(indexes: number[]): void
  /** Scrolls sideways to a position in pixels. If `skip` is set, ignores the position and scrolls back to the start. */
  scrollLeftTo(x: number, skip?: unknown): void
  /** Scrolls down to a position in pixels, or until the row is right below the table header. */
  scrollTopTo(y: number, rowIndex?: number): void
}

/** A column as slots receive it: its fields, and the column itself as `data`. */
export type CellColumn = TableColumn & { data: TableColumn }

/** Position of a body column or a header cell. It covers the body columns from `first` up to, but not including, `end`. */
export interface CellPosition extends IndexRange {
  column: CellColumn
  index: number
  fixed: boolean
  isChild: boolean
  className: string
  style: string
}

const defaultWidth = 80

const widthOf = ({ width, minWidth, type }: TableColumn) =>
  Number(width) || Number(minWidth) || (type === 'selection' ? defaultWidth / 2 : defaultWidth)

export const fieldOf = ({ key, dataKey }: TableColumn) => key || dataKey || ''

export const titleOf = ({ title, name }: TableColumn) => title || name || ''

const isFixed = ({ fixed, type }: TableColumn) => !!fixed || type === 'selection'

export function classOf(hook: ClassHook | undefined, cell: Partial<CellContext>) {
  return typeof hook === 'function' ? hook(cell) : (hook ?? '')
}

function getBodyColumns(columns: TableColumn[], hasChildHead: boolean): TableColumn[] {
  if (!hasChildHead) return columns
  return columns.flatMap(column => (column.children?.length ? column.children.map(child => ({ ...child, fixed: column.fixed })) : [column]))
}

/**
 * Calculates the positions of columns and header cells in pixels. `scale` converts column widths to pixels, `room` is the width
 * of the table.
 */
export function layOutColumns(columns: TableColumn[], { hasChildHead = false, scale = 1, room = 0 } = {}) {
  const leaves = getBodyColumns(columns, hasChildHead)
  const widths = leaves.map(column => widthOf(column) * scale)
  const free = room - widths.reduce((sum, width) => sum + width, 0)
  const growing = leaves.filter(column => column.minWidth).length
  if (free > 0) leaves.forEach((column, place) => column.minWidth && (widths[place]! += free / growing))
  const edges = getEdges(widths)
  const lastFixed = leaves.map(isFixed).lastIndexOf(true)

  let held = 0
  const offsets = leaves.map((column, place) => {
    const offset = held
    if (isFixed(column)) held += widths[place]!
    return offset
  })

  /**
   * Returns the position and style of a header cell or body column. It covers the body columns from `first` up to, but not including,
   * `end`. `index` is the place of `column` among the header cells or body columns.
   */
  function positionOf(column: TableColumn, index: number, first: number, end: number): CellPosition {
    const width = edges[end]! - edges[first]!
    const fixed = isFixed(leaves[first] ?? column)
    const names = {
      center: column.align === 'center',
      right: column.align === 'right',
      first: !first,
      fixed,
      edge: end === lastFixed + 1,
      narrow: width < 60 * scale,
    }
    return {
      column: { ...column, data: column },
      index,
      first,
      end,
      fixed,
      isChild: !columns.includes(column),
      className: normalizeClass(names),
      style: `width:${width}px;` + (fixed ? `left:${offsets[first]}px;` : ''),
    }
  }

  /** The index of the first body column below each header cell. The last element is the number of all body columns. */
  const starts = [0]
  for (const { children } of columns) starts.push(starts.at(-1)! + ((hasChildHead && children?.length) || 1))
  const heads = columns.flatMap((column, index) => {
    const span = column.colSpan ?? 1
    return span > 0 ? positionOf(column, index, starts[index]!, starts[Math.min(index + span, columns.length)]!) : []
  })

  const firstMoving = leaves.findIndex(column => !isFixed(column))
  return {
    edges,
    heads,
    cells: leaves.map((column, place) => positionOf(column, place, place, place + 1)),
    /** The width of the fixed columns, in pixels. When the table scrolls sideways, they hide the columns below them. */
    fixedWidth: edges[Math.max(0, firstMoving)]!,
  }
}

/**
 * Returns the columns or header cells that have to be rendered: fixed columns and those in the visible range. They get left margins in
 * place of the columns between them that aren't rendered.
 */
export function getVisiblePositions(places: CellPosition[], { first, end }: IndexRange, edges: ArrayLike<number>) {
  let reached = 0
  return places
    .filter(place => place.fixed || (place.end > first && place.first < end))
    .map(place => {
      const gap = edges[place.first]! - edges[reached]!
      reached = place.end
      return gap ? { ...place, style: `${place.style}margin-left:${gap}px;` } : place
    })
}

/** Returns the number of rows that a cell spans; 0 if a cell above covers it. */
export const rowSpanOf = (row: object, column: TableColumn) => ((row as TableRow)[`rowspan_${fieldOf(column)}`] as number | undefined) ?? 1

/**
 * Returns the indexes of the rows above the row `index` from which a merged cell reaches down to this row, in ascending order. Only checks
 * the columns in `places`.
 */
export function findRowsMergedInto(rows: object[], index: number, places: CellPosition[]) {
  const starts = new Set<number>()
  for (const { column } of places) {
    let start = index
    while (start > 0 && rowSpanOf(rows[start]!, column) === 0) start--
    if (start < index) starts.add(start)
  }
  return [...starts].sort((a, b) => a - b)
}
