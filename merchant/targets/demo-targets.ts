import type { KpiCode } from '@/core/records/kpi'
import type { DemoStep } from '../demo/step'
import { billsOfMonth, type ReadScope } from './employees'
import { measure } from './measure'
import { storeTarget } from './set-targets'

/** The KPIs that the demo shops set targets for, and the step to which they round them. */
const steps: [KpiCode, number][] = [['CASH', 1000], ['CONSUME', 500], ['CUSTOMER_TIMES', 5]]

/** Sets the targets of the last months and the current one a little above or below what each employee reached the month before. */
export const addDemoTargets: DemoStep = (salon, random, now) => {
  const today = new Date(now)
  for (const shop of salon.shops) {
    const employees = salon.staff.where(each => each.shopId === shop.id && each.isKpiEnable === 'Y')
    for (const ago of [2, 1, 0]) {
      const [before, start] = [ago + 1, ago].map(months => new Date(today.getFullYear(), today.getMonth() - months))
      const scope: ReadScope = { shopId: shop.id, year: 0, month: 0, from: before.getTime(), until: start.getTime() }
      const bills = billsOfMonth(salon, scope)
      for (const { id: userId, levels } of employees) {
        const results = measure(bills, { ...scope, userIds: [userId] })
        for (const [kpiType, step] of steps) {
          const kpi = Math.max(1, Math.round((results[kpiType] * random.between(85, 125)) / 100 / step)) * step
          for (const { positionNo } of levels) {
            storeTarget(salon, { year: start.getFullYear(), month: start.getMonth() + 1, userId, positionNo, kpiType, kpi })
          }
        }
      }
    }
  }
}
