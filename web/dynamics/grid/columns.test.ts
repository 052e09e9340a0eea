import { expect, test } from 'vitest'
import type { Contents } from '../day-records/contents'
import { periodColumns, startPeriod } from './columns'

test.each<[Contents, string, number, string, string]>([
  ['actions', '2026-12-24', 26, '2026-12-14', '2027-01-08'],
  ['actions', '2028-02-25', 26, '2028-02-15', '2028-03-11'],
  ['visitCounts', '2027-01-01', 12, '2026-02', '2027-01'],
  ['visitDays', '2026-12-31', 48, '2026-01_s1', '2026-12_s4'],
])('%s on %s: %i columns from %s to %s', (contents, today, count, first, last) => {
  const keys = periodColumns(contents, startPeriod(contents, +new Date(`${today}T10:00`))).map(({ key }) => key)
  expect([new Set(keys).size, keys[0], keys.at(-1)]).toEqual([count, first, last])
  expect(keys.includes('2028-02-29')).toBe(today === '2028-02-25')
})
