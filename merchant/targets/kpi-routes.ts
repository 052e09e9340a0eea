import type { getUserKpiTotal } from '@/core/calls/figures'
import type { KpiTotals } from '@/core/records/kpi'
import type { ManagerRole } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { parseIds, type Routes, withPermission } from '../api'
import { ok } from '../replies'
import { addUp, inHundredths, type Figures } from '../salon/figures'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { seesShop } from '../sign-in/roles'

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
  // Working hours, in hundredths of an hour.
  WorkHoursCount: Math.round((figures.workMinutes / 60) * 100),
})

/**
 * Returns the employees whose work is included in the user's figures: a beautician's own work, or that of an adviser's group.
 * Returns `undefined` for all employees.
 */
export function countedStaff(salon: Salon, me: Staff, role: ManagerRole): Id[] | undefined {
  if (role === 'SECOND' || (role === 'FIRST' && !me.groupNo)) return [me.id]
  if (role === 'FIRST') return salon.staff.where(each => each.groupNo === me.groupNo).map(each => each.id)
}

export const kpiRoutes: Routes = withPermission('MAPP061', ({ forStaff }) => {
  forStaff<typeof getUserKpiTotal>('GET /cashier/{merchantId}/user_kpi/total', ({ salon, me, role, query }) => {
    const now = Date.now()
    const today = midnight(now)
    const month = new Date(today).setDate(1)
    const userIds = countedStaff(salon, me, role) ?? (Number(query.userId) ? [Number(query.userId)] : undefined)
    const shops = parseIds(query.shopIdList).filter(id => seesShop(me, id))
    const { departmentNo } = query
    const bills = departmentNo ? salon.bills.where(bill => bill.departmentList.includes(departmentNo)) : salon.bills.toJSON()

    const totals: KpiTotals = {}
    for (const [word, from] of [
      ['total', month],
      ['today', today],
    ] as const) {
      for (const shopId of shops) {
        const figures = toKpiReply(inHundredths(addUp(bills, { from, until: now, shopId, userIds })))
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
