/** An entry of the pagination bar: its page and its text. */
export interface Entry {
  page: number
  text: string
}

const jump = 5

/**
 * The entries of the bar: up to seven pages, otherwise the first, the last, those around the current one, and jumps between them.
 */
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
