/** Runs work after the next frame, so that it doesn't delay that frame. */
export const afterNextFrame = (work: () => void) => void requestAnimationFrame(() => setTimeout(work))

/** Resolves when the next frame has been drawn, or at once while the app is in the background, where none is drawn. */
export const nextFrame = () =>
  new Promise<void>(resolve => {
    if (document.hidden) return resolve()
    afterNextFrame(resolve)
    // `document.hidden` is false in an iframe that its own page has hidden.
    setTimeout(resolve, 500)
  })

/** Runs work when the phone is idle. Safari has no event for that. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
