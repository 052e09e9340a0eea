import { computed, shallowRef, toRaw, watch } from 'vue'

export interface TickReport<Row extends object = object> {
  checkedKeys: number[]
  checked: boolean
  /** The tapped row. Missing after a tap on the checkbox in the header, which sets `selectionAll`. */
  rowData?: Row
  selectionAll?: true
}

/**
 * Returns a key for each row: its id or, without an id, the row itself. Rows with an id thus stay selected when they are loaded again. Rows
 * with the same id, such as two items of one bill, are numbered in the order of `rows`, so their keys can change when rows are sorted.
 */
function getRowKeys(rows: readonly object[]) {
  const counts = new Map<unknown, number>()
  return rows.map(row => {
    const id = (toRaw(row) as { id?: unknown }).id ?? toRaw(row)
    const before = counts.get(id) ?? 0
    counts.set(id, before + 1)
    return before ? `${String(id)} #${before}` : id
  })
}

/** Manages which rows of a table are selected with checkboxes. `onChange` is called when the user taps a checkbox, not after `tickRows`. */
export function useTicks<Row extends object>(rows: () => Row[], onChange: (change: TickReport<Row>) => void) {
  const ticked = shallowRef(new Set<unknown>())
  const rowKeys = computed(() => getRowKeys(rows()))
  const places = computed(() => rowKeys.value.flatMap((id, place) => (ticked.value.has(id) ? place : [])))

  function tickRows(indexes: number[]) {
    const wanted = new Set(indexes)
    ticked.value = new Set(rowKeys.value.filter((_, place) => wanted.has(place)))
  }

  // Rows that are no longer in the table are deselected.
  watch(rows, () => ticked.value.size && tickRows(places.value))

  return {
    isTicked: (place: number) => ticked.value.has(rowKeys.value[place]),
    all: computed(() => places.value.length > 0 && places.value.length === rows().length),
    some: computed(() => places.value.length > 0 && places.value.length < rows().length),
    tickRows,
    tapRow(place: number, checked: boolean) {
      const now = new Set(ticked.value)
      now[checked ? 'add' : 'delete'](rowKeys.value[place])
      ticked.value = now
      onChange({ checkedKeys: places.value, checked, rowData: rows()[place]! })
    },
    tapAll(checked: boolean) {
      tickRows(checked ? [...rows().keys()] : [])
      onChange({ checkedKeys: places.value, checked, selectionAll: true })
    },
  }
}
