import { expect, test } from 'vitest'
import type { KpiFigure } from '@/core/records/kpi'
import {
  defaultComparisonColumns,
  defaultEmployeeColumns,
  selectExistingTargets,
  defaultOverviewColumns,
  shownFigures,
  selectFigures,
} from './columns'

test('without a choice, KPIs without a target only show results', () => {
  const totals = [
    { kpiType: 'CASH', kpiTarget: '5000' },
    { kpiType: 'CARD', kpiTarget: '0.00' },
    { kpiType: 'CONSUME', kpiTarget: '' },
  ] as KpiFigure[]
  const columns = selectExistingTargets(defaultOverviewColumns(), totals)
  expect([shownFigures(columns, 'CASH'), shownFigures(columns, 'CARD'), shownFigures(columns, 'CONSUME')]).toEqual([
    ['target', 'result', 'percent'],
    ['result'],
    ['result'],
  ])
})

test('a KPI is shown if one of its figures is ticked', () => {
  const [cash, consume] = selectFigures(defaultOverviewColumns(), [5])
  expect([cash!.selected, cash!.kpi.map(({ selected }) => selected), consume!.selected]).toEqual([true, [false, true, false], false])
})

test.each([
  ['overview', defaultOverviewColumns],
  ['comparison', defaultComparisonColumns],
  ['employee', defaultEmployeeColumns],
])('stored ids are unique in the %s', (_, create) => {
  const ids = create().flatMap(({ id, kpi }) => [id, ...kpi.map(each => each.id)])
  expect(new Set(ids).size).toBe(ids.length)
})
