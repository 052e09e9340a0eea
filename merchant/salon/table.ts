import type { Id } from '@/core/wire'

/** Every merchant's ids begin with its own, so that none is another's. */
export const firstId = (merchantId: Id): Id => merchantId * 100_000 + 1

/** Rows of one kind by their id, in the order they were added. */
export class Table<Row extends { id: Id }> extends Map<Id, Row> {
  #last: Id

  constructor(firstId: Id) {
    super()
    this.#last = firstId - 1
  }

  /** Keeps a new row and gives it its id. */
  add(fields: Omit<Row, 'id'>): Row {
    const row = { id: ++this.#last, ...fields } as Row
    this.set(row.id, row)
    return row
  }

  /** A table travels as the list of its rows. */
  toJSON() {
    return [...this.values()]
  }

  where(test: (row: Row) => boolean): Row[] {
    return [...this.values()].filter(test)
  }

  /** The rows in lists, by what they have in common; for reading many customers' rows at once. */
  groupBy<Key>(keyOf: (row: Row) => Key): Map<Key, Row[]> {
    const groups = new Map<Key, Row[]>()
    for (const row of this.values()) {
      const key = keyOf(row)
      const group = groups.get(key)
      if (group) group.push(row)
      else groups.set(key, [row])
    }
    return groups
  }
}
