import { effectScope } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useEdgeSwipe, type EdgeSwipeOptions } from './use-edge-swipe'

type Point = [x: number, y: number]

let now = Date.now()
beforeEach(() => {
  vi.useFakeTimers({ now: (now += 10_000) })
  Object.assign(window, { innerWidth: 375, innerHeight: 812 })
})
afterEach(() => vi.useRealTimers())

function detector(options: EdgeSwipeOptions = {}) {
  const heard: string[] = []
  const hear = (way: string) => () => heard.push(way)
  const swipes = effectScope().run(() =>
    useEdgeSwipe({
      distance: 50,
      onSlideRight: hear('right'),
      onSlideLeft: hear('left'),
      onSlideUp: hear('up'),
      onSlideDown: hear('down'),
      ...options,
    }))!
  const at = ([pageX, pageY]: Point) => ({ touches: [{ pageX, pageY }] }) as unknown as TouchEvent
  return (from: Point, to: Point, lasts = 300) => {
    swipes.down(at(from))
    swipes.move(at(to))
    vi.advanceTimersByTime(lasts)
    swipes.up()
    return heard.splice(0).join()
  }
}

test.each<[string, Point, Point, string, EdgeSwipeOptions?, number?]>([
  ['from the left edge', [20, 400], [100, 410], 'right'],
  ['from the right edge', [360, 400], [280, 400], 'left'],
  ['too short', [20, 400], [65, 400], ''],
  ['too slow', [20, 400], [100, 400], '', {}, 1000],
  ['away from every edge', [100, 400], [200, 400], ''],
  ['from the top edge', [180, 40], [260, 40], 'right'],
  ['from the top edge, where only the sides count', [180, 40], [260, 40], '', { direction: 'horizontal' }],
  ['slanting', [20, 400], [100, 450], ''],
  ['downwards', [20, 400], [30, 500], 'down'],
  ['anywhere', [180, 400], [260, 400], 'right', { enableEdgeDetection: false }],
])('a swipe %s', (_, from, to, heard, options, lasts) => {
  expect(detector(options)(from, to, lasts)).toBe(heard)
})

test('two detectors hear no second swipe too soon after the first', () => {
  const [one, other] = [detector(), detector()]
  expect(one([20, 400], [100, 400])).toBe('right')
  expect(other([20, 400], [100, 400])).toBe('')
  vi.advanceTimersByTime(800)
  expect(other([20, 400], [100, 400])).toBe('right')
})
