/** Groups rows by day, the earliest day first. `dayOf` returns the day of a row as "YYYY-MM-DD". */
export function groupByDay<Row>(rows: readonly Row[], dayOf: (row: Row) => string): { day: string; list: Row[] }[] {
  const days = new Map<string, Row[]>()
  for (const row of rows) days.set(dayOf(row), [...(days.get(dayOf(row)) ?? []), row])
  return [...days].sort(([one], [other]) => (one < other ? -1 : 1)).map(([day, list]) => ({ day, list }))
}
