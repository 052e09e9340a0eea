import { byName } from './customers/keyword'

/** Functions that return a row's value in each column by which a list can be sorted. The names are those that the web app sends. */
export type Columns<Row> = Record<string, (row: Row) => string | number | undefined>

/**
 * Returns a function for `sort` that compares rows by the requested column. Rows without a value come last. If the column is unknown or
 * missing, the order doesn't change.
 */
export function byColumn<Row>(columns: Columns<Row>, { orderCloums, orderSorts }: { orderCloums?: unknown; orderSorts?: unknown }) {
  const column = String(orderCloums)
  const valueOf = Object.hasOwn(columns, column) ? columns[column] : undefined
  const direction = orderSorts === 'desc' ? -1 : 1
  return (first: Row, second: Row) => {
    const [a, b] = [valueOf?.(first), valueOf?.(second)]
    if (a === undefined || b === undefined) return Number(a === undefined) - Number(b === undefined)
    return direction * (typeof a === 'string' ? byName.compare(a, String(b)) : a - Number(b))
  }
}
