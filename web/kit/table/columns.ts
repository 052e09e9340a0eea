import { normalizeClass } from 'vue'
import { edgesOf, type Span } from '../long-list/edges'

/** Any record: its columns say which fields are shown. */
export type TableRow = Record<string, unknown>

/** What a cell is drawn from: slots, class functions and taps get it. */
export interface CellContext<Row extends object = TableRow> {
  rowData: Row
  rowIndex: number
  column: CellColumn
  columnIndex: number
}

type ClassHook = string | ((cell: Partial<CellContext>) => string)

/** A column as pages describe it. Further fields are theirs: the slots get them back. */
export interface TableColumn {
  /** The row's field that the column shows. */
  key?: string
  dataKey?: string
  title?: string | number
  name?: string
  /** In units of a 375-wide screen. A column with a `minWidth` grows when the table doesn't fill its place. */
  width?: number | string
  minWidth?: number | string
  align?: 'left' | 'center' | 'right'
  fixed?: boolean | string
  /** "selection" makes it the column of tick boxes. */
  type?: string
  /** The page draws the cells, in the slot `tdCell`. */
  slots?: unknown
  /** The page draws the head, in the slot `thCell`. */
  headerSlotName?: string
  formatter?: (cell: { cellValue: unknown }) => unknown
  /** So many columns lie under this head; 0 hides it. */
  colSpan?: number
  /** With `hasChildHead`: the columns in this one's place. */
  children?: TableColumn[]
  headerCellClassName?: ClassHook
  cellClassName?: ClassHook
  /** Which way the rows are sorted by this column; a column with the mark can be tapped to change that. */
  sort?: 'asc' | 'desc' | 'none'
  [field: string]: unknown
}

/** What a page can tell its table, held by a ref: `const table = ref<TableControls>()`. */
export interface TableControls {
  /** Ticks exactly the rows at these places. It is not reported: who calls this knows. */
  tickRows(places: number[]): void
  /** Scrolls sideways to so many pixels, or with `skip` back to the start. */
  scrollLeftTo(x: number, skip?: unknown): void
  /** Scrolls down to so many pixels, or until the given row stands under the head. */
  scrollTopTo(y: number, rowIndex?: number): void
}

/** A column as slots get it: its fields, and itself under `data`. */
export type CellColumn = TableColumn & { data: TableColumn }

/** Where a column or a head stands in the table. */
export interface Place extends Span {
  column: CellColumn
  /** Its number among its like. */
  index: number
  fixed: boolean
  /** Whether the column stands in the place of its parent. */
  isChild: boolean
  className: string
  style: string
}

const spare = 80

const unitsOf = ({ width, minWidth, type }: TableColumn) =>
  Number(width) || Number(minWidth) || (type === 'selection' ? spare / 2 : spare)

export const keyOf = ({ key, dataKey }: TableColumn) => key || dataKey || ''

export const titleOf = ({ title, name }: TableColumn) => title || name || ''

const isFixed = ({ fixed, type }: TableColumn) => !!fixed || type === 'selection'

export function classOf(hook: ClassHook | undefined, cell: Partial<CellContext>) {
  return typeof hook === 'function' ? hook(cell) : (hook ?? '')
}

/** The columns that have cells: those given, or with two rows of heads the children in their parents' places. */
function leavesOf(columns: TableColumn[], hasChildHead: boolean): TableColumn[] {
  if (!hasChildHead) return columns
  return columns.flatMap(column =>
    column.children?.length ? column.children.map(child => ({ ...child, fixed: column.fixed })) : [column],
  )
}

/**
 * Lays out columns and heads across the table. `unit` is a column unit in pixels, `room` the width to fill.
 */
export function layOut(columns: TableColumn[], { hasChildHead = false, unit = 1, room = 0 } = {}) {
  const leaves = leavesOf(columns, hasChildHead)
  const widths = leaves.map(column => unitsOf(column) * unit)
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

  function placeOf(column: TableColumn, index: number, first: number, end: number): Place {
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

  /** The first leaf under each head, and behind the last. */
  const starts = [0]
  for (const { children } of columns) starts.push(starts.at(-1)! + ((hasChildHead && children?.length) || 1))
  const heads = columns.flatMap((column, index) => {
    const span = column.colSpan ?? 1
    return span > 0 ? placeOf(column, index, starts[index]!, starts[Math.min(index + span, columns.length)]!) : []
  })

  return { edges, heads, cells: leaves.map((column, place) => placeOf(column, place, place, place + 1)) }
}

/** Those of the places that a view of the columns shows; what is left out before one becomes its margin. */
export function inView(places: Place[], { first, end }: Span, edges: ArrayLike<number>) {
  let reached = 0
  return places
    .filter(place => place.fixed || (place.end > first && place.first < end))
    .map(place => {
      const gap = edges[place.first]! - edges[reached]!
      reached = place.end
      return gap ? { ...place, style: `${place.style}margin-left:${gap}px;` } : place
    })
}

/** How many rows a cell covers: 0 when one above covers it. */
export const rowSpanOf = (row: object, column: TableColumn) =>
  ((row as TableRow)[`rowspan_${keyOf(column)}`] as number | undefined) ?? 1

/** Rows above the given one whose merged cells reach down to it. */
export function reachingInto(rows: object[], index: number, places: Place[]) {
  const starts = new Set<number>()
  for (const { column } of places) {
    let start = index
    while (start > 0 && rowSpanOf(rows[start]!, column) === 0) start--
    if (start < index) starts.add(start)
  }
  return [...starts].sort((a, b) => a - b)
}
