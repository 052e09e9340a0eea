import { computed, shallowRef, toRaw, watch } from 'vue'

/** What a table says of a change of its tick boxes. */
export interface TickReport<Row extends object = object> {
  /** The rows now ticked, by their places. */
  checkedKeys: number[]
  /** What the tapped box says now. */
  checked: boolean
  /** The tapped row; with the box for all rows `selectionAll` instead. */
  rowData?: Row
  selectionAll?: true
}

/** A tick belongs to a record, not to a place: it moves along when rows are sorted or loaded anew. */
const identityOf = (row: object): unknown => (toRaw(row) as { id?: unknown }).id ?? toRaw(row)

/** The tick boxes of a table's rows. */
export function useTicks<Row extends object>(rows: () => Row[], report: (change: TickReport<Row>) => void) {
  const ticked = shallowRef(new Set<unknown>())
  const places = computed(() => rows().flatMap((row, place) => (isTicked(row) ? place : [])))

  const isTicked = (row: Row) => ticked.value.has(identityOf(row))
  function tickRows(now: number[]) {
    const wanted = new Set(now)
    ticked.value = new Set(rows().filter((_, place) => wanted.has(place)).map(identityOf))
  }

  // Records that have left the table lose their tick.
  watch(rows, () => ticked.value.size && tickRows(places.value))

  return {
    isTicked,
    all: computed(() => places.value.length > 0 && places.value.length === rows().length),
    some: computed(() => places.value.length > 0 && places.value.length < rows().length),
    /** Ticks exactly these rows, without a report. */
    tickRows,
    tapRow(row: Row, checked: boolean) {
      const now = new Set(ticked.value)
      now[checked ? 'add' : 'delete'](identityOf(row))
      ticked.value = now
      report({ checkedKeys: places.value, checked, rowData: row })
    },
    tapAll(checked: boolean) {
      tickRows(checked ? [...rows().keys()] : [])
      report({ checkedKeys: places.value, checked, selectionAll: true })
    },
  }
}
