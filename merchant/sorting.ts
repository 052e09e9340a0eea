import { byName } from './customers/keyword'

/** Columns by which a list can be sorted, with the names that the web app uses. */
export type Columns<Row> = Record<string, (row: Row) => string | number | undefined>

/** Compares rows by the requested column. Rows without a value come last. An unknown column leaves the order unchanged. */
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
