import { byName } from './keyword'

/** By which columns a list can be sorted, as the web app names them; any other name sorts by none. */
export type Columns<Row> = Record<string, (row: Row) => string | number | undefined>

/** Rows that lack the value come last, whichever way it goes. */
export function byColumn<Row>(columns: Columns<Row>, { orderCloums, orderSorts }: { orderCloums?: unknown; orderSorts?: unknown }) {
  const column = String(orderCloums)
  const valueOf = Object.hasOwn(columns, column) ? columns[column] : undefined
  const turn = orderSorts === 'desc' ? -1 : 1
  return (first: Row, second: Row) => {
    const [a, b] = [valueOf?.(first), valueOf?.(second)]
    if (a === undefined || b === undefined) return Number(a === undefined) - Number(b === undefined)
    return turn * (typeof a === 'string' ? byName.compare(a, String(b)) : a - Number(b))
  }
}
