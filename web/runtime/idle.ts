export const afterNextFrame = (work: () => void) => void requestAnimationFrame(() => setTimeout(work))

export const nextFrame = () =>
  new Promise<void>(resolve => {
    if (document.hidden) return resolve()
    afterNextFrame(resolve)
    // Resolves even if no frame is drawn, which happens in hidden iframes.
    setTimeout(resolve, 500)
  })

export function whenIdle(work: () => void) {
  if ('requestIdleCallback' in window) requestIdleCallback(work, { timeout: 3000 })
  else setTimeout(work, 500)
}
