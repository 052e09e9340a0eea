import type { Id } from '@/core/wire'

/** The first id of a merchant's records. Ids contain the merchant's, so that they are unique. */
export const firstId = (merchantId: Id): Id => merchantId * 100_000 + 1

export function groupBy<Row, Key>(rows: Iterable<Row>, keyOf: (row: Row) => Key): Map<Key, Row[]> {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}

/** Rows by id, in the order in which they were added. */
export class Table<Row extends { id: Id }> extends Map<Id, Row> {
  #last: Id

  constructor(firstId: Id) {
    super()
    this.#last = firstId - 1
  }

  /** Adds a row and gives it an id. */
  add(fields: Omit<Row, 'id'>): Row {
    const row = { id: ++this.#last, ...fields } as Row
    this.set(row.id, row)
    return row
  }

  /** Returns the rows as a list, also for JSON. */
  toJSON() {
    return [...this.values()]
  }

  where(test: (row: Row) => boolean): Row[] {
    return [...this.values()].filter(test)
  }

  /** Groups the rows, which is faster than `where` if the rows of many customers are needed. */
  groupBy<Key>(keyOf: (row: Row) => Key) {
    return groupBy(this.values(), keyOf)
  }
}
