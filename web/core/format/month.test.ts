import { expect, test } from 'vitest'
import { addMonths, monthLabel, monthOf, monthPeriod, monthText } from './month'

test.each([
  ['2026/03', '2026/03/31', '本月'],
  ['2026/02', '2026/03/31', '上月'],
  ['2026/04', '2026/03/31', '下月'],
  ['2026/05', '2026/03/31', '5月'],
  ['2025/03', '2026/03/31', '3月'],
  ['2026/01', '2025/12/01', '1月'],
])('%s seen on %s is "%s"', (month, today, label) => expect(monthLabel(monthOf(month), today)).toBe(label))

test('months follow each other over the end of a year', () => {
  const january = monthOf('2028/01/31')
  expect([-1, 1, 13].map(months => monthText(addMonths(january, months)))).toEqual(['2027/12', '2028/02', '2029/02'])
  const { start, end } = monthPeriod(addMonths(january, 1))
  expect([start, end].map(time => new Date(time).getDate())).toEqual([1, 29])
})
