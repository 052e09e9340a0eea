import { expect, it } from 'vitest'
import { completionRate } from './completion-rate'

it.each([
  [0, 2, 0],
  [3, 0, 0],
  [3, 1, 33],
  [3, 2, 66],
  [3, 3, 100],
  [2, 3, 150],
  [100, 29, 29],
])('of %i tasks %i are %i%%', (taskCount, fillCount, percent) => expect(completionRate({ taskCount, fillCount })).toBe(percent))
