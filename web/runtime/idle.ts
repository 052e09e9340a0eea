/** Runs something when the next frame is on the screen, which would otherwise have to wait for it. */
export const afterNextFrame = (work: () => void) => void requestAnimationFrame(() => setTimeout(work))

/** Runs something that can wait when the phone has nothing better to do. Safari can't tell when that is. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
