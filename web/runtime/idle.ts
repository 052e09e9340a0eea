/** Runs something that can wait when the phone has nothing better to do. Safari can't tell when that is. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
