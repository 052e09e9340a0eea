interface Point {
  x: number
  y: number
}

/** Maximum distance between the start of a swipe and an edge of the window, in pixels. */
const edgeWidth = 50
const minLength = 50
/** Maximum duration of a swipe in milliseconds. */
const maxDuration = 1000
/** Minimum time between two swipes in milliseconds. */
const minPause = 800

let lastSwipe = -Infinity

/**
 * Creates touch listeners that detect a quick swipe to the right that starts near any of the window's four edges. Phones without a back
 * button use it to go back: `page-layer.vue` adds the listeners to every page.
 */
export function createEdgeSwipeListeners(onSwipe: () => unknown) {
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
