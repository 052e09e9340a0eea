import type { CustomerResult, MonthPlan, PlanLine } from '@/phase-plans/records/phase-plan'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { groupBy } from '../salon/table'
import { findBillsOfMonth, type MonthScope } from '../targets/employees'
import { listCustomerResults, markFinishedItems } from './customer-results'
import { findPlanTargets, type PlannedCustomer, type StoredPlan } from './month-plans'
import { compareFigures, comparePlanFigures, lineKpis, measurePlanFigures } from './plan-figures'
import type { StoredLine } from './plan-lines'

export const toLineDetails = ({ id, ext, serviceExt, purpose, helper, remark }: StoredLine) => ({
  id,
  ext,
  serviceExt,
  purpose,
  helper,
  remark,
})

/**
 * Returns the customers of a plan with their targets and results. The results include the work of all employees, not only that of the
 * plan's beautician.
 */
function toPlanLines(salon: Salon, customers: PlannedCustomer[], bills: Bill[], scope: MonthScope): PlanLine[] {
  const byCustomer = groupBy(bills, ({ customerId }) => customerId)
  return customers.map(({ customerId, viTags, line }) => {
    const own = byCustomer.get(customerId) ?? []
    const done = listCustomerResults(own, { ...scope, customerId })
    const isUse = ({ extType }: CustomerResult) => extType === 'CONSUME'
    return {
      customerId,
      customer: salon.customers.get(customerId),
      viTags,
      ...compareFigures(lineKpis, line?.kpi, measurePlanFigures(own, scope)),
      ...(line && toLineDetails(line)),
      ...(line && {
        ext: markFinishedItems(
          line.ext,
          done.filter(each => !isUse(each)),
        ),
        serviceExt: markFinishedItems(line.serviceExt, done.filter(isUse)),
      }),
    }
  })
}

const toPlanHeader = ({
  id,
  year,
  month,
  shopId,
  departmentNo,
  userId,
  adviserId,
  status,
  refuseReason,
  createTs,
  lastUpdateTs,
}: StoredPlan): MonthPlan => ({
  id,
  year,
  month,
  shopId,
  departmentNo,
  userId,
  type: 'SECOND',
  adviserId,
  status,
  refuseReason,
  createTs,
  lastUpdateTs,
})

/**
 * Returns a plan as the app displays it: with all targets and results of the beautician's month, but with details of only the `customers`
 * that were passed.
 */
export function toMonthPlan(salon: Salon, plan: StoredPlan, scope: MonthScope, customers: PlannedCustomer[]): MonthPlan {
  const bills = findBillsOfMonth(salon, scope)
  const results = measurePlanFigures(bills, { ...scope, userIds: [plan.userId] })
  return {
    ...toPlanHeader(plan),
    ...comparePlanFigures(findPlanTargets(salon, plan), results),
    details: toPlanLines(salon, customers, bills, scope),
  }
}
