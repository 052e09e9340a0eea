import { normalizeClass } from 'vue'
import { edgesOf, type Span } from '../long-list/edges'

/** Any record; the columns say which fields are shown. */
export type TableRow = Record<string, unknown>

/** A cell, as slots, class functions and tap events get it. */
export interface CellContext<Row extends object = TableRow> {
  rowData: Row
  rowIndex: number
  column: CellColumn
  columnIndex: number
}

type ClassHook = string | ((cell: Partial<CellContext>) => string)

/** A column as pages describe it. Slots get all its fields, so pages can add their own. */
export interface TableColumn {
  /** The field of the row that the column shows. */
  key?: string
  dataKey?: string
  title?: string | number
  name?: string
  /** In units of a screen 375 wide. A column with a `minWidth` grows if the table is narrower than its box. */
  width?: number | string
  minWidth?: number | string
  align?: 'left' | 'center' | 'right'
  fixed?: boolean | string
  /** "selection": the column of checkboxes. */
  type?: string
  /** The page renders the cells, in the slot `tdCell`. */
  slots?: unknown
  /** The page renders the header cell, in the slot `thCell`. */
  headerSlotName?: string
  formatter?: (cell: { cellValue: unknown }) => unknown
  /** The number of columns that the header cell spans; 0 hides it. */
  colSpan?: number
  /** With `hasChildHead`: the columns that replace this one in the body. */
  children?: TableColumn[]
  headerCellClassName?: ClassHook
  cellClassName?: ClassHook
  /** The current sort order. The header cell of a column with this field can be tapped. */
  sort?: 'asc' | 'desc' | 'none'
  [field: string]: unknown
}

/** What a page can do with its table: `const table = ref<TableControls>()`. */
export interface TableControls {
  /** Selects exactly the rows with these indexes, without an event. */
  tickRows(indexes: number[]): void
  /** Scrolls sideways to a position in pixels, or with `skip` back to the start. */
  scrollLeftTo(x: number, skip?: unknown): void
  /** Scrolls down to a position in pixels, or until the row is right below the table header. */
  scrollTopTo(y: number, rowIndex?: number): void
}

/** A column as slots get it: its fields, and the column itself as `data`. */
export type CellColumn = TableColumn & { data: TableColumn }

/** The position of a body column or a header cell; `first` and `end` are the body columns it covers. */
export interface CellPosition extends Span {
  column: CellColumn
  /** Its index among the body columns, or among the header cells. */
  index: number
  fixed: boolean
  /** Whether this is one of the `children` of another column. */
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

/** The columns of the body: with two header rows, children replace their parents. */
function bodyColumns(columns: TableColumn[], hasChildHead: boolean): TableColumn[] {
  if (!hasChildHead) return columns
  return columns.flatMap(column =>
    column.children?.length ? column.children.map(child => ({ ...child, fixed: column.fixed })) : [column],
  )
}

/** Calculates the positions of columns and header cells. `unit` is a column unit in pixels, `room` the width to fill. */
export function layOutColumns(columns: TableColumn[], { hasChildHead = false, unit = 1, room = 0 } = {}) {
  const leaves = bodyColumns(columns, hasChildHead)
  const widths = leaves.map(column => widthOf(column) * unit)
  const free = room - widths.reduce((sum, width) => sum + width, 0)
  const growing = leaves.filter(column => column.minWidth).length
  if (free > 0) leaves.forEach((column, place) => column.minWidth && (widths[place]! += free / growing))
  const edges = edgesOf(widths)
  const lastFixed = leaves.map(isFixed).lastIndexOf(true)

  let held = 0
  const offsets = leaves.map((column, place) => {
    const offset = held
    if (isFixed(column)) held += widths[place]!
    return offset
  })

  function positionOf(column: TableColumn, index: number, first: number, end: number): CellPosition {
    const width = edges[end]! - edges[first]!
    const fixed = isFixed(leaves[first] ?? column)
    const names = {
      center: column.align === 'center',
      right: column.align === 'right',
      first: !first,
      fixed,
      edge: end === lastFixed + 1,
      narrow: width < 60 * unit,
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

  /** The first body column under each header cell, and the end of the last one. */
  const starts = [0]
  for (const { children } of columns) starts.push(starts.at(-1)! + ((hasChildHead && children?.length) || 1))
  const heads = columns.flatMap((column, index) => {
    const span = column.colSpan ?? 1
    return span > 0 ? positionOf(column, index, starts[index]!, starts[Math.min(index + span, columns.length)]!) : []
  })

  return { edges, heads, cells: leaves.map((column, place) => positionOf(column, place, place, place + 1)) }
}

/** The positions that are visible in a span of columns, and the fixed ones. A left margin replaces the columns in between. */
export function visiblePositions(places: CellPosition[], { first, end }: Span, edges: ArrayLike<number>) {
  let reached = 0
  return places
    .filter(place => place.fixed || (place.end > first && place.first < end))
    .map(place => {
      const gap = edges[place.first]! - edges[reached]!
      reached = place.end
      return gap ? { ...place, style: `${place.style}margin-left:${gap}px;` } : place
    })
}

/** The number of rows that a cell spans; 0 if a cell above covers it. */
export const rowSpanOf = (row: object, column: TableColumn) =>
  ((row as TableRow)[`rowspan_${fieldOf(column)}`] as number | undefined) ?? 1

/** The indexes of earlier rows whose merged cells reach down to the given one. */
export function rowsMergedInto(rows: object[], index: number, places: CellPosition[]) {
  const starts = new Set<number>()
  for (const { column } of places) {
    let start = index
    while (start > 0 && rowSpanOf(rows[start]!, column) === 0) start--
    if (start < index) starts.add(start)
  }
  return [...starts].sort((a, b) => a - b)
}
