import type { CustomerMonthTarget, MonthTargetTotals } from '@/phase-plans/records/phase-report'
import type { Id } from '@/core/wire'
import { getMonth, type Period } from '../salon/periods'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { groupBy } from '../salon/table'
import { findBillsOfMonth, type MonthScope } from '../targets/employees'
import { findCurrentPlan } from './month-plans'
import { compareFigures, lineKpis, measurePlanFigures } from './plan-figures'

/**
 * Returns the targets and results of the customers in the approved plans of a shop's beauticians. Customers for whom nothing is planned are
 * left out.
 */
export function listCustomerTargets(salon: Salon, shopId: Id, period: Period): CustomerMonthTarget[] {
  const start = new Date(period.from)
  const key = { year: start.getFullYear(), month: start.getMonth() + 1 }
  const scope: MonthScope = { shopId, ...key, ...period }
  const before = getMonth(period.from, -1)
  const findBills = (month: MonthScope) => groupBy(findBillsOfMonth(salon, month), ({ customerId }) => customerId)
  const bills = findBills(scope)
  const billsBefore = findBills({ ...scope, ...before })
  const isVisit = ({ submitTime, consumeList }: Bill) => submitTime >= before.from && submitTime < before.until && consumeList.length > 0

  return salon.staff
    .where(staff => staff.shopId === shopId && !!staff.groupSubNo)
    .flatMap(({ id: userId }) => {
      const plan = findCurrentPlan(salon, { userId, ...key })
      return (plan?.status === 'FINALIZE' ? plan.customers : []).flatMap(({ customerId, line }): CustomerMonthTarget[] => {
        const customer = salon.customers.get(customerId)
        return !customer || !line
          ? []
          : [
              {
                id: line.id,
                customer,
                userId,
                ...compareFigures(lineKpis, line.kpi, measurePlanFigures(bills.get(customerId) ?? [], scope)),
                property: [...line.ext, ...line.serviceExt],
                serviceTimes: (billsBefore.get(customerId) ?? []).filter(isVisit).length,
                birthDay: customer.birthDay,
              },
            ]
      })
    })
}

const resultOf = (name: (typeof lineKpis)[number]) => (row: CustomerMonthTarget) => row[name]?.actual ?? 0

/** Functions that compare two customers for sorting. The names, such as "CASH_KPI_DESC", are those in the request. */
export const orders: Record<string, (one: CustomerMonthTarget, other: CustomerMonthTarget) => number> = Object.fromEntries(
  Object.entries({
    CASH_KPI: resultOf('cashKpi'),
    SERVICE_KPI: resultOf('serviceKpi'),
    SERVICE_TIME_KPI: resultOf('customerTimesKpi'),
  }).flatMap(([name, valueOf]) => [
    [`${name}_DESC`, (one: CustomerMonthTarget, other: CustomerMonthTarget) => valueOf(other) - valueOf(one)],
    [`${name}_ASC`, (one: CustomerMonthTarget, other: CustomerMonthTarget) => valueOf(one) - valueOf(other)],
  ]),
)

export function addUpTargets(rows: CustomerMonthTarget[]): MonthTargetTotals {
  const sum = (name: (typeof lineKpis)[number], part: 'target' | 'actual') => rows.reduce((all, row) => all + (row[name]?.[part] ?? 0), 0)
  return {
    cashTargetSum: sum('cashKpi', 'target'),
    serviceTargetSum: sum('serviceKpi', 'target'),
    customerTimesTargetSum: sum('customerTimesKpi', 'target'),
    cashActualSum: sum('cashKpi', 'actual'),
    serviceActualSum: sum('serviceKpi', 'actual'),
    customerTimesActualSum: sum('customerTimesKpi', 'actual'),
  }
}
