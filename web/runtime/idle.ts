/** Runs a function after the browser has drawn the next frame. */
export const afterNextFrame = (work: () => void) => void requestAnimationFrame(() => setTimeout(work))

/**
 * Resolves after the browser has drawn the next frame. In the background it resolves immediately, because no frames are
 * drawn there.
 */
export const nextFrame = () =>
  new Promise<void>(resolve => {
    if (document.hidden) return resolve()
    afterNextFrame(resolve)
    // This timeout is for hidden frames of another website, where no frames are drawn although `document.hidden` is
    // `false`.
    setTimeout(resolve, 500)
  })

/** Runs a function when the browser is idle. */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
