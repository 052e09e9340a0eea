import type { getUserKpiTotal } from '@/core/calls/figures'
import type { KpiTotals } from '@/core/records/kpi'
import { parseIds, type Routes, withPermission } from '../api'
import { ok } from '../replies'
import { addUp, inHundredths, type Figures } from '../salon/figures'
import { midnight } from '../salon/time'
import { seesShop } from '../sign-in/roles'
import { countedWork } from './counted-work'

/**
 * Returns the figures under the names that the API has for them. `figures` has to be a result of `inHundredths`. The caller adds the prefix
 * for the period, such as "today", to each name.
 */
const toKpiReply = (figures: Figures) => ({
  Cash: figures.cash,
  Consume: figures.consume,
  Card: figures.card,
  CustomerCount: figures.customerCount,
  CustomerTimes: figures.customerTimes,
  CustomerDevelop: figures.customerDevelop,
  CustomerHold: figures.customerHold,
  PropertyCount: figures.propertyCount,
  CommissionFee: figures.commissionFee,
  ManualFee: figures.manualFee,
  Goods: figures.goods,
  TotalConsumeKpi: figures.consume + figures.goods,
  WorkHoursCount: Math.round((figures.workMinutes / 60) * 100),
})

export const kpiRoutes: Routes = withPermission('seeKpis', ({ forStaff }) => {
  forStaff<typeof getUserKpiTotal>('GET /cashier/{merchantId}/user_kpi/total', ({ salon, me, role, query }) => {
    const now = Date.now()
    const today = midnight(now)
    const month = new Date(today).setDate(1)
    const counted = countedWork(salon, me, role)
    const work = counted.userIds ? counted : { userIds: Number(query.userId) ? [Number(query.userId)] : undefined }
    const shops = parseIds(query.shopIdList).filter(id => seesShop(me, id))
    const { departmentNo } = query
    const bills = departmentNo ? salon.bills.where(bill => bill.departmentList.includes(departmentNo)) : salon.bills.toJSON()

    const totals: KpiTotals = {}
    for (const [word, from] of [
      ['total', month],
      ['today', today],
    ] as const) {
      for (const shopId of shops) {
        const figures = toKpiReply(inHundredths(addUp(bills, { from, until: now, shopId, ...work })))
        for (const [name, value] of Object.entries(figures)) {
          const field = word + name
          totals[field] = (totals[field] ?? 0) + value
        }
      }
    }
    const { totalTotalConsumeKpi: totalConsumeKpi, ...rest } = totals
    return ok({ ...rest, totalConsumeKpi })
  })
})
