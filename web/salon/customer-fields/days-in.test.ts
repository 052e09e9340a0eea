import { expect, test } from 'vitest'
import { daysIn } from './days-in'

test.each([
  [2, 'S', 2024, 29],
  [2, 'S', 2023, 28],
  [2, 'L', 2023, 30],
  [2, 'S', undefined, 29],
] as const)('month %i %s of %s has %i days', (month, type, year, days) => expect(daysIn(month, type, year)).toBe(days))
