interface Point {
  x: number
  y: number
}

const edgeWidth = 50
const shortest = 50
const longest = 1000

/** Hears quick, straight swipes to the right that start at an edge of the window: where there is no back key, they are it. */
export function hearEdgeSwipe(swiped: () => unknown) {
  let start: Point | undefined
  let last: Point | undefined
  let startedAt = 0

  const pointOf = ({ touches: [finger] }: TouchEvent) => ({ x: finger!.pageX, y: finger!.pageY })
  const isAtEdge = (at: number, length: number) => at <= edgeWidth || at >= length - edgeWidth

  return {
    onTouchstartPassive(event: TouchEvent) {
      const point = pointOf(event)
      start = isAtEdge(point.x, innerWidth) || isAtEdge(point.y, innerHeight) ? point : undefined
      last = undefined
      startedAt = Date.now()
    },
    onTouchmovePassive(event: TouchEvent) {
      if (start) last = pointOf(event)
    },
    onTouchend() {
      const right = start && last ? last.x - start.x : 0
      const below = start && last ? last.y - start.y : 0
      start = last = undefined
      if (right >= shortest && right > 2 * Math.abs(below) && Date.now() - startedAt < longest) swiped()
    },
  }
}
