export const afterNextFrame = (work: () => void) => void requestAnimationFrame(() => setTimeout(work))

/**
 * Resolves after the browser has drawn the next frame, but after half a second at the latest. In the background, it resolves immediately.
 */
export const nextFrame = () =>
  new Promise<void>(resolve => {
    if (document.hidden) return resolve()
    afterNextFrame(resolve)
    // Resolves even if no frame is drawn, which happens in hidden iframes.
    setTimeout(resolve, 500)
  })

/**
 * Runs a function when the browser is idle, or after 3 seconds at the latest. Browsers that can't report this run it after half a second.
 */
export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
