// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { hearEdgeSwipe } from './edge-swipe'

type Point = [x: number, y: number]

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(window, { innerWidth: 375, innerHeight: 812 })
})
afterEach(() => vi.useRealTimers())

test.each<[string, Point, Point, boolean, number?]>([
  ['from the left edge', [20, 400], [100, 410], true],
  ['too short', [20, 400], [65, 400], false],
  ['too slow', [20, 400], [100, 400], false, 1000],
  ['away from every edge', [100, 400], [200, 400], false],
  ['from the top edge', [180, 40], [260, 40], true],
  ['to the left', [360, 400], [280, 400], false],
  ['slanting', [20, 400], [100, 450], false],
])('a swipe %s', (_, from, to, isHeard, lasts = 300) => {
  const swiped = vi.fn()
  const finger = hearEdgeSwipe(swiped)
  const at = ([pageX, pageY]: Point) => ({ touches: [{ pageX, pageY }] }) as unknown as TouchEvent
  finger.onTouchstartPassive(at(from))
  finger.onTouchmovePassive(at(to))
  vi.advanceTimersByTime(lasts)
  finger.onTouchend()
  expect(swiped).toHaveBeenCalledTimes(Number(isHeard))
})
