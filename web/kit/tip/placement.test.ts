import { expect, it } from 'vitest'
import { placeCornerAt, placeNextTo } from './placement'

const room = { left: 0, top: 0, width: 375, height: 667 }
const tap = (left: number, top: number) => ({ left, top, width: 0, height: 0 })

it.each([
  ['under the tap', placeNextTo(tap(200, 300)), { left: 140, top: 308, isAbove: false }],
  ['over it, when asked for', placeNextTo(tap(200, 300), { above: true }), { left: 140, top: 252, isAbove: true }],
  ['over it, where there is no room below', placeNextTo(tap(200, 640)), { left: 140, top: 592, isAbove: true }],
  ['inside the app at its edges', placeNextTo(tap(370, 300)), { left: 245, top: 308 }],
  ['along an edge', placeNextTo(tap(30, 300), { edge: 'right' }), { left: 245, top: 308, pointer: 16 }],
  ['with its corner at the tap', placeCornerAt(tap(100, 200), 0, 0), { left: 100, top: 200 }],
  ['with its corner moved, inside the app', placeCornerAt(tap(20, 200), -30, -30), { left: 10, top: 170, pointer: undefined }],
])('%s', (_, place, expected) => expect(place({ width: 120, height: 40 }, room)).toMatchObject(expected))
