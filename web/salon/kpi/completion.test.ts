import { expect, test } from 'vitest'
import { cutPercent, nearestPercent, roundedPercent, wholePercent } from './completion'

test.each([
  ['exactly a whole number', 29, 50, 58, 58],
  ['binary fractions', '1.15', '1', 115, 115],
  ['just below the target', '299', '300', 99, 99.67],
  ['two thirds', 2, 3, 66, 66.67],
  ['above the target', '300', '200', 150, 150],
  ['a half', 1, 800, 0, 0.13],
  ['no target', 500, '', 0, 0],
  ['a target of 0', 500, 0, 0, 0],
  ['no result', undefined, 500, 0, 0],
])('%s: %s of %s', (_, result, target, whole, rounded) => {
  expect([wholePercent(result, target), roundedPercent(result, target)]).toEqual([whole, rounded])
})

test.each([
  [450, 3, 150],
  [200, 3, 66.66],
  [300, 3, 100],
  [29999, 300, 99.99],
  [5, 0, 0],
  [undefined, 3, 0],
])('%s fen of %s yuan is %s%%', (result, target, percent) => expect(cutPercent(result as never, target as never)).toBe(percent))

test.each([
  [2, 3, 67],
  [1, 8, 13],
  [3, 2, 150],
  [undefined, 3, 0],
  [3, 0, 0],
])('%s of %s is %s%%', (result, target, percent) => {
  expect(nearestPercent(result, target)).toBe(percent)
})
