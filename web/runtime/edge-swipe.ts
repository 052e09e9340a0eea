interface Point {
  x: number
  y: number
}

/** In pixels. */
const edgeWidth = 50
const minLength = 50
/** In milliseconds. */
const maxDuration = 1000
const minPause = 800

let lastSwipe = -Infinity

/**
 * Returns touch listeners that report a quick, level swipe to the right from an edge of the window, the way back on phones
 * without a back button. They report it as soon as it's long enough, not when the finger leaves the screen.
 */
export function edgeSwipeListeners(onSwipe: () => unknown) {
  let start: Point | undefined
  let startedAt = 0

  const pointOf = ({ touches: [finger] }: TouchEvent) => ({ x: finger!.pageX, y: finger!.pageY })
  const isAtEdge = (position: number, length: number) => position <= edgeWidth || position >= length - edgeWidth

  return {
    onTouchstartPassive(event: TouchEvent) {
      const point = pointOf(event)
      start = isAtEdge(point.x, innerWidth) || isAtEdge(point.y, innerHeight) ? point : undefined
      startedAt = Date.now()
    },
    onTouchmovePassive(event: TouchEvent) {
      if (!start) return
      const { x, y } = pointOf(event)
      const length = x - start.x
      if (length < minLength || length <= 2 * Math.abs(y - start.y)) return
      start = undefined
      const now = Date.now()
      if (now - startedAt >= maxDuration || now - lastSwipe < minPause) return
      lastSwipe = now
      onSwipe()
    },
  }
}
