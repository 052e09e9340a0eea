import { expect, test } from 'vitest'
import type { PlanLine } from '../records/phase-plan'
import { choosePlanCustomers, sumTargets, toSavedLines } from './plan-customers'

const customers = (...ids: number[]) => ids.map(customerId => ({ customerId, viTags: [] }))
const line = (customerId: number, cash: number): PlanLine => ({ customerId, cashKpi: { target: cash }, ext: [] })

test.each([
  ['a new plan: all customers that the user has seen', { seen: customers(1, 2, 3), onPlannedPages: [], lines: [] }, [1, 2, 3]],
  [
    'a new plan with a planned customer: no duplicates',
    { seen: customers(1, 2), onPlannedPages: customers(1, 2), lines: [line(2, 1)] },
    [1, 2],
  ],
  ['a planned customer that was found by name', { seen: customers(1, 2), onPlannedPages: customers(9), lines: [line(9, 1)] }, [1, 2, 9]],
  [
    'an earlier plan: only its customers',
    { earlier: customers(4, 5), seen: customers(1, 2), onPlannedPages: [], lines: [line(5, 1)] },
    [4, 5],
  ],
  [
    'an earlier plan: also the page with a newly planned customer',
    { earlier: customers(4), seen: customers(1, 2, 4), onPlannedPages: customers(1, 4), lines: [line(1, 1)] },
    [4, 1],
  ],
])('%s', (_, choice, ids) => {
  expect(choosePlanCustomers(choice).map(({ customerId }) => customerId)).toEqual(ids)
})

test('totals include customers that aren’t on the page, and a line without a plan has no targets', () => {
  const lines = [line(1, 1050), line(70, 2000)]
  expect(sumTargets(lines, 'cashKpi')).toBe(3050)
  expect(toSavedLines(customers(1, 2), lines)).toEqual([
    { customerId: 1, viTags: undefined, ext: [], kpi: { customerTimesKpi: 0, cashKpi: 1050, serviceKpi: 0 } },
    { customerId: 2, viTags: [] },
  ])
})
