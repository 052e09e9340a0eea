const steps: Record<string, [rows: number, columns: number] | undefined> = {
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
}

const focusable = '[tabindex="0"],a[href],button:not(:disabled),input:not(:disabled)'

const findStop = (cell: Element) => (cell.matches(focusable) ? cell : cell.querySelector(focusable)) as HTMLElement | null

/**
 * Finds the next cell with something to focus in the direction of an arrow key, and returns the element to focus. Returns `undefined` if
 * there is none before the edge of the table or before a cell that isn't rendered. The header is row 0.
 */
function findNextStop(table: HTMLTableElement, cell: HTMLElement, [down, right]: [number, number]) {
  let row = Number(cell.parentElement!.getAttribute('aria-rowindex'))
  let column = Number(cell.getAttribute('aria-colindex'))
  for (;;) {
    row += down
    column += right
    const place = row ? `tbody [aria-rowindex="${row}"]` : 'thead > :first-child'
    const next = table.querySelector(`${place} > [aria-colindex="${column}"]`)
    if (!next) return
    const stop = findStop(next)
    if (stop) return stop
  }
}

/** Makes the browser scroll a focused cell out from under the header and the fixed columns. */
function keepClearOfFixedParts(table: HTMLTableElement, row: Element) {
  const fixed = [...row.querySelectorAll<HTMLElement>(':scope > .fixed')]
  const width = fixed.reduce((sum, { offsetWidth }) => sum + offsetWidth, 0)
  table.parentElement!.style.scrollPadding = `${table.tHead?.offsetHeight ?? 0}px 0 0 ${width}px`
}

/**
 * Handles the keys in a table: the arrow keys move the focus from cell to cell, and Tab leaves the table. In text fields, and with Alt, Ctrl or
 * Meta, these keys work as usual. Cells need `aria-colindex`, and rows below the header `aria-rowindex`.
 */
export function handleTableKey(event: KeyboardEvent) {
  const table = event.currentTarget as HTMLTableElement
  const target = event.target as HTMLElement
  if (target.matches('input:not([type=checkbox])') || event.altKey || event.ctrlKey || event.metaKey) return
  if (event.key === 'Tab') {
    // Focuses the last element of the table or, with Shift, the first. From there, the browser itself moves the focus out of the table.
    const stops = [...table.querySelectorAll<HTMLElement>(focusable)]
    return stops.at(event.shiftKey ? 0 : -1)?.focus({ preventScroll: true })
  }
  const cell = target.closest<HTMLElement>('td,th')
  const step = steps[event.key]
  if (!cell || !step) return
  event.preventDefault()
  keepClearOfFixedParts(table, cell.parentElement!)
  findNextStop(table, cell, step)?.focus()
}
