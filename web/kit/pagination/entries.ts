export interface PageButton {
  page: number
  text: string
}

const jump = 5

/**
 * Returns the buttons of the pagination bar. If there are more than seven pages, it has the first page, the last page, the pages
 * around the current one, and "…" in between, which jumps five pages.
 */
export function getPageButtons(current: number, count: number): PageButton[] {
  const pages = (first: number, last: number) =>
    Array.from({ length: last - first + 1 }, (_, place) => ({ page: first + place, text: String(first + place) }))
  if (count <= 7) return pages(1, count)
  const back = { page: Math.max(current - jump, 1), text: '…' }
  const forward = { page: Math.min(current + jump, count), text: '…' }
  if (current <= 3) return [...pages(1, 5), forward, ...pages(count, count)]
  if (current >= count - 2) return [...pages(1, 1), back, ...pages(count - 4, count)]
  return [...pages(1, 1), back, ...pages(current - 1, current + 1), forward, ...pages(count, count)]
}
