export interface PageButton {
  page: number
  text: string
}

const jump = 5

/** Returns the buttons of the pagination bar. "…" stands for the pages without a button, and jumps up to five pages. */
export function getPageButtons(current: number, pageCount: number): PageButton[] {
  const pages = (first: number, last: number) =>
    Array.from({ length: last - first + 1 }, (_, place) => ({ page: first + place, text: String(first + place) }))
  if (pageCount <= 7) return pages(1, pageCount)
  const back = { page: Math.max(current - jump, 1), text: '…' }
  const forward = { page: Math.min(current + jump, pageCount), text: '…' }
  if (current <= 3) return [...pages(1, 5), forward, ...pages(pageCount, pageCount)]
  if (current >= pageCount - 2) return [...pages(1, 1), back, ...pages(pageCount - 4, pageCount)]
  return [...pages(1, 1), back, ...pages(current - 1, current + 1), forward, ...pages(pageCount, pageCount)]
}
