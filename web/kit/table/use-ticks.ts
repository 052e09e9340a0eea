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

/**
 * A tick belongs to a record, not to a place: it moves along when rows are sorted or loaded anew. Rows that share an id,
 * such as two lines of one bill, are told apart by their order.
 */
function identitiesOf(rows: readonly object[]) {
  const counts = new Map<unknown, number>()
  return rows.map(row => {
    const id = (toRaw(row) as { id?: unknown }).id ?? toRaw(row)
    const before = counts.get(id) ?? 0
    counts.set(id, before + 1)
    return before ? `${String(id)} again, ${before}` : id
  })
}

/** The tick boxes of a table's rows. */
export function useTicks<Row extends object>(rows: () => Row[], report: (change: TickReport<Row>) => void) {
  const ticked = shallowRef(new Set<unknown>())
  const identities = computed(() => identitiesOf(rows()))
  const places = computed(() => identities.value.flatMap((id, place) => (ticked.value.has(id) ? place : [])))

  function tickRows(now: number[]) {
    const wanted = new Set(now)
    ticked.value = new Set(identities.value.filter((_, place) => wanted.has(place)))
  }

  // Records that have left the table lose their tick.
  watch(rows, () => ticked.value.size && tickRows(places.value))

  return {
    isTicked: (place: number) => ticked.value.has(identities.value[place]),
    all: computed(() => places.value.length > 0 && places.value.length === rows().length),
    some: computed(() => places.value.length > 0 && places.value.length < rows().length),
    /** Ticks exactly these rows, without a report. */
    tickRows,
    tapRow(place: number, checked: boolean) {
      const now = new Set(ticked.value)
      now[checked ? 'add' : 'delete'](identities.value[place])
      ticked.value = now
      report({ checkedKeys: places.value, checked, rowData: rows()[place]! })
    },
    tapAll(checked: boolean) {
      tickRows(checked ? [...rows().keys()] : [])
      report({ checkedKeys: places.value, checked, selectionAll: true })
    },
  }
}
