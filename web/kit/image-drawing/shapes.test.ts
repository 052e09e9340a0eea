import { expect, test } from 'vitest'
import { outlines } from './shapes'

test('a shape lies where the finger was, in whichever direction it moved', () => {
  const [one, other] = [
    { x: 100, y: 100 },
    { x: 60, y: 150 },
  ]
  for (const [from, to] of [
    [one, other],
    [other, one],
  ] as const) {
    expect(outlines.rect!(from, to)).toEqual({ x: 60, y: 100, width: 40, height: 50 })
    expect(outlines.ellipse!(from, to)).toEqual({ x: 80, y: 125, radiusX: 20, radiusY: 25 })
  }
})
