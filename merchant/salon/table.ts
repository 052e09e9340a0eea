import type { Id } from '@/core/wire'

/**
 * Returns the id with which each table of a merchant's records begins. It contains the merchant's id, so that ids are unique across
 * merchants.
 */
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

/** Returns the first row of a list that is known to have one. Throws an error if it is empty. */
export const firstOf = <Row>(rows: readonly Row[]): Row => take(rows, 1)[0]

type Tuple<Row, Length extends number, Rows extends Row[] = []> = Rows['length'] extends Length ? Rows : Tuple<Row, Length, [...Rows, Row]>

export function take<Row, Count extends number>(rows: readonly Row[], count: Count) {
  if (rows.length < count) throw new Error(`The list has ${rows.length} rows instead of ${count}.`)
  return rows.slice(0, count) as Tuple<Row, Count>
}

export class Table<Row extends { id: Id }> extends Map<Id, Row> {
  #last: Id

  constructor(firstId: Id) {
    super()
    this.#last = firstId - 1
  }

  add(fields: Omit<Row, 'id'>): Row {
    const row = { id: ++this.#last, ...fields } as Row
    this.set(row.id, row)
    return row
  }

  toJSON() {
    return [...this.values()]
  }

  where(test: (row: Row) => boolean): Row[] {
    return [...this.values()].filter(test)
  }

  /**
   * Returns the records grouped by the key that `keyOf` returns. This is faster than many calls of `where`, for example one for each
   * customer.
   */
  groupBy<Key>(keyOf: (row: Row) => Key) {
    return groupBy(this.values(), keyOf)
  }
}
