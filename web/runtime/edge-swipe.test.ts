// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { createEdgeSwipeListeners } from './edge-swipe'

type Point = [x: number, y: number]

beforeEach(() => {
  vi.useFakeTimers({ now: Date.now() + 10_000 })
  Object.assign(window, { innerWidth: 375, innerHeight: 812 })
})

function swipe(from: Point, to: Point, duration = 300) {
  const onSwipe = vi.fn()
  const listeners = createEdgeSwipeListeners(onSwipe)
  const at = ([pageX, pageY]: Point) => ({ touches: [{ pageX, pageY }] }) as unknown as TouchEvent
  listeners.onTouchstartPassive(at(from))
  vi.advanceTimersByTime(duration)
  listeners.onTouchmovePassive(at(to))
  listeners.onTouchmovePassive(at([to[0] + 5, to[1]]))
  return onSwipe.mock.calls.length
}

test.each<[string, Point, Point, number, number?]>([
  ['from the left edge', [20, 400], [100, 410], 1],
  ['too short', [20, 400], [60, 400], 0],
  ['too slow', [20, 400], [100, 400], 0, 1000],
  ['away from every edge', [100, 400], [200, 400], 0],
  ['from the top edge', [180, 40], [260, 40], 1],
  ['to the left', [360, 400], [280, 400], 0],
  ['diagonal', [20, 400], [100, 450], 0],
])('a swipe %s', (_, from, to, count, duration) => expect(swipe(from, to, duration)).toBe(count))

test('a second swipe counts after 800 ms', () => {
  const again = () => swipe([20, 400], [100, 400])
  expect([again(), again(), again(), again()]).toEqual([1, 0, 0, 1])
})
