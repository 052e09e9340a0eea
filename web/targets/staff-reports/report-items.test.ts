import { expect, test } from 'vitest'
import type { ReportItem } from '@/core/records/report'
import { readItems, writeItems } from './report-items'
import { periodText, storedPeriod } from './report-kinds'

test.each([
  ['DAY', [2024, 4, 19, 15], [2024, 4, 19], [2024, 4, 19, 23, 59, 59, 999], '05月19日'],
  ['WEEK', [2024, 4, 19, 15], [2024, 4, 13], [2024, 4, 19], '05月13日 ~ 05月19日'],
  ['MONTH', [2024, 1, 3], [2024, 1, 1], [2024, 1, 29, 23, 59, 59, 999], '02月'],
] as const)('the period of a report: %s', (type, time, start, end, text) => {
  const at = ([year, month, ...rest]: readonly number[]) => new Date(year!, month!, ...(rest as [number])).getTime()
  const period = storedPeriod(type, at(time))
  expect(period).toEqual({ reportDateStart: at(start), reportDateEnd: at(end) })
  expect(periodText({ type, ...period })).toBe(text)
})

test('answers are written back in the order of the template, between the figures', () => {
  const content: ReportItem[] = [
    { type: 'text', title: '总结' },
    { type: 'kpi', title: '现金', code: 'CASH', value: '12.5' },
    { type: 'checkbox', title: '项目', options: ['面部', '肩颈', '头疗'] },
    { type: 'checkbox', title: '需要', options: ['培训'] },
  ]
  const items = readItems(content)
  items[0]!.answer = ['顺利']
  items[1]!.answer = ['头疗', '面部']
  expect(writeItems(content, items).map(({ value }) => value)).toEqual(['顺利', '12.5', '["面部","头疗"]', null])
})
