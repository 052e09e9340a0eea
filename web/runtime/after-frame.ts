/**
 * Does something once the next frame has been drawn, for what would hold it up: focusing makes the browser lay out the
 * page, and writing its history takes as long.
 */
export const afterFrame = (work: () => void) => requestAnimationFrame(() => setTimeout(work))
