import type { KpiCode } from '@/core/records/kpi'
import type { DemoStep } from '../demo/step'
import { workOf } from './counted-work'
import { findBillsOfMonth, type MonthScope } from './employees'
import { measureKpis } from './measure'
import { storeTarget } from './set-targets'

/** The KPIs for which the demo shops set targets, and the number to which each target is rounded. */
const steps: [KpiCode, number][] = [
  ['CASH', 1000],
  ['CONSUME', 500],
  ['CUSTOMER_COUNT', 5],
  ['CUSTOMER_TIMES', 5],
  ['CUSTOMER_HOLD', 1],
]

export const addDemoTargets: DemoStep = (salon, random, now) => {
  const today = new Date(now)
  for (const shop of salon.shops) {
    const employees = salon.staff
      .where(each => each.shopId === shop.id && each.isKpiEnable === 'Y')
      .flatMap(staff => staff.levels.map(({ positionNo }) => ({ staff, positionNo })))
    for (const ago of [2, 1, 0]) {
      const [before, start] = [ago + 1, ago].map(months => new Date(today.getFullYear(), today.getMonth() - months))
      const scope: MonthScope = { shopId: shop.id, year: 0, month: 0, from: before.getTime(), until: start.getTime() }
      const bills = findBillsOfMonth(salon, scope)
      for (const { staff, positionNo } of employees) {
        const results = measureKpis(bills, { ...scope, ...workOf({ staff, positionNo }) })
        for (const [kpiType, step] of steps) {
          const kpi = Math.max(1, Math.round((results[kpiType] * random.between(85, 125)) / 100 / step)) * step
          storeTarget(salon, { year: start.getFullYear(), month: start.getMonth() + 1, userId: staff.id, positionNo, kpiType, kpi })
        }
      }
    }
  }
}
