import { expect, test } from 'vitest'
import { pinch, keepInFrame } from './zoom'

const frame = { width: 375, height: 800 }

test.each([
  ['a low picture is centred', { x: 30, y: -90, scale: 1 }, 300, { x: 0, y: 250, scale: 1 }],
  ['a tall picture ends at the lower edge', { x: 0, y: -2000, scale: 1 }, 1500, { x: 0, y: -700, scale: 1 }],
  ['an enlarged picture leaves no gap', { x: 20, y: 100, scale: 4 }, 300, { x: 0, y: 0, scale: 4 }],
])('%s', (_, place, height, settled) => {
  expect(keepInFrame(place, { width: 375, height }, frame)).toEqual(settled)
})

test('zooms around the point between the fingers, up to five times', () => {
  const at = { x: 100, y: 200 }
  expect(pinch({ x: 0, y: 0, scale: 1 }, at, at, 2)).toEqual({ x: -100, y: -200, scale: 2 })
  expect(pinch({ x: 0, y: 0, scale: 1 }, at, { x: 110, y: 200 }, 9)).toEqual({ x: -390, y: -800, scale: 5 })
  expect(pinch({ x: -100, y: -200, scale: 2 }, at, at, 0.1).scale).toBe(1)
})
