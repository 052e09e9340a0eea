import { expect, test } from 'vitest'
import { formatTime, periodOf } from '@/core/format/dates'
import { listWeeks, weekLabel } from './weeks'

test.each([
  ['2026/06', '06-01 06-08 06-15 06-22'],
  ['2026/07', '06-29 07-06 07-13 07-20'],
  ['2026/02', '01-26 02-02 02-09 02-16 02-23'],
  ['2027/02', '02-01 02-08 02-15 02-22'],
])('the weeks of %s', (month, starts) => {
  expect(
    listWeeks(`${month}/01`)
      .map(({ start }) => formatTime(start, 'MM-DD'))
      .join(' '),
  ).toBe(starts)
})

test.each([
  ['2026/12/27', '2026/12/23', '本周'],
  ['2026/12/27', '2026/12/28', '下周'],
  ['2026/12/27', '2026/12/14', '上周'],
  ['2026/12/27', '2026/06/08', '06-08~06-14'],
])('on %s the week of %s is %s', (now, day, text) => {
  expect(weekLabel(periodOf('week', day), now)).toBe(text)
})
