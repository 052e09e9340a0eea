/** Runs something when the next frame is on the screen, which would otherwise have to wait for it. */
export const afterNextFrame = (work: () => void) => void requestAnimationFrame(() => setTimeout(work))

/** The moment when the next frame is on the screen. It isn't waited for while nobody looks, since no frame comes then. */
export const nextFrame = () =>
  new Promise<void>(resolve => {
    if (document.hidden) return resolve()
    afterNextFrame(resolve)
    // A frame that another site has hidden doesn't know that it is.
    setTimeout(resolve, 500)
  })

/** Runs something that can wait when the phone has nothing better to do. Safari can't tell when that is. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
