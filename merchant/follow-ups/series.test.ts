// @vitest-environment node
import { expect, test } from 'vitest'
import type { ActionCreation } from '@/core/records/action'
import { planSeries } from './series'

const from = (text: string) => new Date(`${text}T00:00`).getTime()
/** Returns the dates as texts, such as "2026-3-18". */
const written = (times: number[]) =>
  times.map(time => [new Date(time).getFullYear(), new Date(time).getMonth() + 1, new Date(time).getDate()].join('-'))
const every = (type: 'YEAR' | 'MONTH', month: number, day: number, dateType: 'S' | 'L') => ({ reCreate: { type, month, day, dateType } })

test.each<[string, Partial<ActionCreation>, string]>([
  ['one', {}, '2026-12-23'],
  ['every 7 days, 3 times', { cycles: '3', day: '7' }, '2026-12-23 2026-12-30 2027-1-6'],
  [
    'a ladder',
    {
      stepVisit: [
        { times: 1, day: 3 },
        { times: 2, day: 10 },
      ],
    },
    '2026-12-26 2027-1-2',
  ],
  ['every year', every('YEAR', 2, 29, 'S'), '2027-2-28 2028-2-29 2029-2-28 2030-2-28 2031-2-28'],
  ['every lunar year', every('YEAR', 1, 1, 'L'), '2027-2-6 2028-1-26 2029-2-13 2030-2-3 2031-1-23'],
  [
    'every month',
    every('MONTH', 0, 31, 'S'),
    '2026-12-31 2027-1-31 2027-2-28 2027-3-31 2027-4-30 2027-5-31 2027-6-30 2027-7-31 2027-8-31 2027-9-30 2027-10-31 2027-11-30',
  ],
  [
    'every lunar month',
    every('MONTH', 0, 15, 'L'),
    '2026-12-23 2027-1-22 2027-2-20 2027-3-22 2027-4-21 2027-5-20 2027-6-19 2027-7-18 2027-8-16 2027-9-15 2027-10-14 2027-11-12',
  ],
])('%s', (_, rule, dates) => {
  expect(written(planSeries({ actionTime: from('2026-12-23'), ...rule }).days).join(' ')).toBe(dates)
})

test.each<[Partial<ActionCreation>]>([
  [{ cycles: 3, day: 0 }],
  [{ cycles: 1e9, day: 1 }],
  [{ cycles: 'x', day: 1 }],
  [{ actionTime: NaN }],
  [
    {
      stepVisit: [
        { times: 1, day: 5 },
        { times: 2, day: 5 },
      ],
    },
  ],
])('a rule that makes no sense is refused: %j', rule => {
  expect(() => planSeries({ actionTime: from('2026-12-23'), ...rule })).toThrow('重复规则不正确')
})
