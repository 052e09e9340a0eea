import { expect, test } from 'vitest'
import type { DayFigure, EmployeeDay } from '@/core/records/kpi'
import type { DayFigureField } from '../kpi-columns/columns'
import { dayTarget, dayFigureOf } from './compare-days'

test.each([
  [3100, 1, 31, 100],
  [3100, 31, 31, 100],
  [100, 29, 30, 3],
  [100, 30, 30, 13],
])('of %i, day %i of %i gets %i', (target, time, days, share) => expect(dayTarget(target, time, days)).toBe(share))

test.each<[string, string, Partial<DayFigure> | undefined, DayFigureField, string]>([
  ['a figure from the server', '3100', { kpiValue: '120', kpiDayDifference: '35' }, 'kpiDayDifference', '35'],
  ['above the target of the day', '3100', { kpiValue: '120.1' }, 'kpiDayDifference', '-20.1'],
  ['below the target of the month', '3100', { kpiCumulative: '3000.9' }, 'kpiMonthDifference', '99.1'],
  ['a day target', '3100', { kpiValue: '120' }, 'kpiTarget', '100'],
  ['no target', '', { kpiValue: '120' }, 'kpiDayDifference', ''],
  ['no result', '3100', {}, 'kpiDayDifference', ''],
  ['no figures', '3100', undefined, 'kpiCumulative', ''],
])('%s', (_, cash, figure, field, expected) => {
  const empty = { kpiTarget: '', kpiValue: '', kpiCumulative: '', kpiDayDifference: '', kpiMonthDifference: '' }
  const day = { time: 5, cash, userKpiVoList: figure ? [{ kpiType: 'CASH', ...empty, ...figure }] : [] } as unknown as EmployeeDay
  expect(dayFigureOf(day, 'CASH', field, 31)).toBe(expected)
})
