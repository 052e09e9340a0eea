import { onScopeDispose } from 'vue'

export interface EdgeSwipeOptions {
  /** Which edges a swipe may start from: left and right, top and bottom, or any. */
  direction?: 'all' | 'horizontal' | 'vertical'
  /** The least length of a swipe, and how far the edge reaches into the window, in pixels. */
  distance?: number
  edgeWidth?: number
  enableEdgeDetection?: boolean
  /** Milliseconds between two swipes, whoever hears them. */
  cooldown?: number
  onSlideUp?: () => void
  onSlideDown?: () => void
  onSlideLeft?: () => void
  onSlideRight?: () => void
}

interface Point {
  x: number
  y: number
}

const longest = 1000

/** Swipes heard by different detectors of the app count as one when they follow too closely. */
let lastAnywhere = -Infinity

/** Hears quick, straight swipes that start at an edge of the window. */
export function useEdgeSwipe({
  direction = 'all',
  distance = 30,
  edgeWidth = 50,
  enableEdgeDetection = true,
  cooldown = 800,
  ...hears
}: EdgeSwipeOptions) {
  let start: Point | undefined
  let last: Point | undefined
  let startedAt = 0

  function isAtEdge({ x, y }: Point) {
    const sides = x <= edgeWidth || x >= window.innerWidth - edgeWidth
    const ends = y <= edgeWidth || y >= window.innerHeight - edgeWidth
    return (direction !== 'vertical' && sides) || (direction !== 'horizontal' && ends)
  }

  const pointOf = ({ touches: [finger] }: TouchEvent) => ({ x: finger!.pageX, y: finger!.pageY })

  function down(event: TouchEvent) {
    const point = pointOf(event)
    start = !enableEdgeDetection || isAtEdge(point) ? point : undefined
    last = undefined
    startedAt = Date.now()
  }

  function move(event: TouchEvent) {
    if (start) last = pointOf(event)
  }

  function heard(from: Point, to: Point) {
    const right = to.x - from.x
    const below = to.y - from.y
    if (2 * Math.abs(right) <= Math.abs(below)) {
      if (direction === 'horizontal' || Math.abs(below) < distance) return
      return below < 0 ? hears.onSlideUp : hears.onSlideDown
    }
    if (Math.abs(right) > 2 * Math.abs(below)) {
      if (direction === 'vertical' || Math.abs(right) < distance) return
      return right < 0 ? hears.onSlideLeft : hears.onSlideRight
    }
  }

  function up() {
    const now = Date.now()
    const hear = start && last && now - startedAt < longest ? heard(start, last) : undefined
    reset()
    if (!hear || now - lastAnywhere < cooldown) return
    lastAnywhere = now
    hear()
  }

  function reset() {
    start = last = undefined
  }
  onScopeDispose(reset)

  return { down, move, up }
}
