import { expect, test } from 'vitest'
import type { KpiFigure } from '@/core/records/kpi'
import { comparisonColumns, employeeColumns, fitToTargets, overviewColumns, shownFigures, markTicked } from './columns'

test('without a choice, KPIs without a target only show results', () => {
  const totals = [{ kpiType: 'CASH', kpiTarget: '5000' }, { kpiType: 'CARD', kpiTarget: '0.00' }, { kpiType: 'CONSUME', kpiTarget: '' }] as KpiFigure[]
  const columns = fitToTargets(overviewColumns(), totals)
  expect([shownFigures(columns, 'CASH'), shownFigures(columns, 'CARD'), shownFigures(columns, 'CONSUME')])
    .toEqual([['目标值', '已完成', '完成率'], ['已完成'], ['已完成']])
})

test('a KPI is shown if one of its figures is ticked', () => {
  const [cash, consume] = markTicked(overviewColumns(), [5])
  expect([cash!.selected, cash!.kpi.map(({ selected }) => selected), consume!.selected]).toEqual([true, [false, true, false], false])
})

test.each([['overview', overviewColumns], ['comparison', comparisonColumns], ['employee', employeeColumns]])(
  'stored ids are unique in the %s', (_, create) => {
    const ids = create().flatMap(({ id, kpi }) => [id, ...kpi.map(each => each.id)])
    expect(new Set(ids).size).toBe(ids.length)
  })
