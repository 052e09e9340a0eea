import { dayjs } from '@/core/format/salon-time'
import { expect, test } from 'vitest'
import { findPreset } from './periods'

const now = dayjs('2026-12-25 13:00').valueOf()

test.each([
  ['2026-12-25', '2026-12-25', 'today'],
  ['2026-12-24', '2026-12-24', 'yesterday'],
  ['2026-12-01', '2026-12-25', 'thisMonth'],
  ['2026-12-01', '2026-12-31', 'thisMonth'],
  ['2026-12-01', '2026-12-24', undefined],
  ['2026-11-01', '2026-11-30', 'lastMonth'],
])('the period from %s to %s is the preset %s', (first, last, preset) => {
  const period = { start: dayjs(first).valueOf(), end: dayjs(last).endOf('day').valueOf() }
  expect(findPreset(period, now)).toBe(preset)
})
