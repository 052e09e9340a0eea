/** An entry of the page bar: the page it leads to, and what it says. */
export interface Entry {
  page: number
  text: string
}

const jump = 5

/** The pages that the bar offers: all up to seven; else the ends, those around the current one, and jumps between. */
export function entriesOf(current: number, count: number): Entry[] {
  const pages = (first: number, last: number) =>
    Array.from({ length: last - first + 1 }, (_, place) => ({ page: first + place, text: String(first + place) }))
  if (count <= 7) return pages(1, count)
  const back = { page: current - jump, text: '…' }
  const on = { page: current + jump, text: '…' }
  if (current <= 3) return [...pages(1, 5), on, ...pages(count, count)]
  if (current >= count - 2) return [...pages(1, 1), back, ...pages(count - 4, count)]
  return [...pages(1, 1), back, ...pages(current - 1, current + 1), on, ...pages(count, count)]
}
