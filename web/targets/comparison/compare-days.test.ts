import { expect, test } from 'vitest'
import type { DayFigure, EmployeeDay } from '@/core/records/kpi'
import type { DayFigureName } from '../kpi-columns/columns'
import { dayTarget, dayFigureOf } from './compare-days'

test.each([
  [3100, 1, 31, 100],
  [3100, 31, 31, 100],
  [100, 29, 30, 3],
  [100, 30, 30, 13],
])('of %i, day %i of %i gets %i', (target, time, days, share) => expect(dayTarget(target, time, days)).toBe(share))

test.each<[string, string, Partial<DayFigure> | undefined, DayFigureName, string]>([
  ['a figure from the server', '3100', { kpiValue: '120', kpiDayDifference: '35' }, '日差额', '35'],
  ['above the target of the day', '3100', { kpiValue: '120.1' }, '日差额', '-20.1'],
  ['below the target of the month', '3100', { kpiCumulative: '3000.9' }, '月差额', '99.1'],
  ['a day target', '3100', { kpiValue: '120' }, '日目标', '100'],
  ['no target', '', { kpiValue: '120' }, '日差额', ''],
  ['no result', '3100', {}, '日差额', ''],
  ['no figures', '3100', undefined, '累计', ''],
])('%s', (_, cash, figure, name, expected) => {
  const empty = { kpiTarget: '', kpiValue: '', kpiCumulative: '', kpiDayDifference: '', kpiMonthDifference: '' }
  const day = { time: 5, cash, userKpiVoList: figure ? [{ kpiType: 'CASH', ...empty, ...figure }] : [] } as unknown as EmployeeDay
  expect(dayFigureOf(day, 'CASH', name, 31)).toBe(expected)
})
