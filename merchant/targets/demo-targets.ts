import type { KpiCode } from '@/core/records/kpi'
import type { DemoStep } from '../demo/step'
import { workOf } from './counted-work'
import { findBillsOfMonth, type MonthScope } from './employees'
import { measureKpis } from './measure'
import { storeTarget } from './set-targets'

/** KPIs for which the demo shops set targets, each with the number to a multiple of which its targets are rounded. */
const steps: [KpiCode, number][] = [
  ['CASH', 1000],
  ['CONSUME', 500],
  ['CUSTOMER_COUNT', 5],
  ['CUSTOMER_TIMES', 5],
  ['CUSTOMER_HOLD', 1],
]

/** Number of months whose average results are the basis of a target. */
const monthsBefore = 3

const average = (numbers: number[]) => numbers.reduce((sum, each) => sum + each, 0) / numbers.length

/**
 * Sets the employees' targets of this month and the two before. They are between the employee's own results and those of colleagues in
 * the same position.
 */
export const addDemoTargets: DemoStep = (salon, random, now) => {
  const today = new Date(now)
  const monthStart = (ago: number) => new Date(today.getFullYear(), today.getMonth() - ago)
  for (const { id: shopId } of salon.shops) {
    const employees = salon.staff
      .where(each => each.shopId === shopId && each.isKpiEnable === 'Y')
      .flatMap(staff => staff.levels.map(({ positionNo }) => ({ staff, positionNo })))
    const results = Array.from({ length: monthsBefore + 2 }, (_, index) => {
      const scope: MonthScope = { shopId, year: 0, month: 0, from: monthStart(index + 1).getTime(), until: monthStart(index).getTime() }
      const bills = findBillsOfMonth(salon, scope)
      return employees.map(employee => measureKpis(bills, { ...scope, ...workOf(employee) }))
    })

    for (const ago of [2, 1, 0]) {
      const [start, known] = [monthStart(ago), results.slice(ago, ago + monthsBefore)]
      for (const [kpiType, step] of steps) {
        const averages = employees.map((_, index) => average(known.map(month => month[index]![kpiType])))
        for (const [index, { staff, positionNo }] of employees.entries()) {
          const usual = average(averages.filter((_, other) => employees[other]!.positionNo === positionNo))
          const kpi = Math.max(1, Math.round((average([averages[index]!, usual]) * random.between(95, 115)) / 100 / step)) * step
          storeTarget(salon, { year: start.getFullYear(), month: start.getMonth() + 1, userId: staff.id, positionNo, kpiType, kpi })
        }
      }
    }
  }
}
