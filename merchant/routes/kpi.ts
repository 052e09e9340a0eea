import type { getUserKpiTotal } from '@/core/calls/figures'
import type { getCustomerTargets } from '@/core/calls/kpi'
import type { KpiTotals } from '@/core/records/kpi'
import type { ManagerRole } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { choices, ids, type Routes } from '../api'
import { calculateTargets } from '../customer-targets'
import { ok, Refusal } from '../replies'
import { addUp, inHundredths, type Figures } from '../salon/figures'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { scopeFilter } from '../scope'
import { sees, seesShop } from '../sign-in/roles'

const toWire = (figures: Figures) => ({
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
  // In hundredths of an hour.
  WorkHoursCount: Math.round((figures.workMinutes / 60) * 100),
})

/** The employees whose work counts for the user: the beautician, or the adviser's group. `undefined` means all. */
function countedStaff(salon: Salon, me: Staff, role: ManagerRole): Id[] | undefined {
  if (role === 'SECOND') return [me.id]
  if (role === 'FIRST') return salon.staff.where(each => each.groupNo === me.groupNo).map(each => each.id)
}

/** Start of a month and of the next one. */
function readMonth(year: unknown, month: unknown): [EpochMs, EpochMs] {
  const [inYear, place] = [Number(year), Number(month) - 1]
  if (!(inYear > 2000 && place >= 0 && place < 12)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  return [new Date(inYear, place).getTime(), new Date(inYear, place + 1).getTime()]
}

/** Figures calculated from the bills. */
export const kpiRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCustomerTargets>('GET /user/{merchantId}/user_kpi_detail', ({ salon, me, role, query }) => {
    const { scene, customerIds, shopId, departmentNo, year, month } = query as Record<string, string | undefined>
    choices(scene, ['APP_QUERY_CUSTOMER'])
    const isRequested = scopeFilter({ shopId, departmentNo })
    // Pages of other shops' customers ask too. They have no targets to show.
    const customers = ids(customerIds).flatMap(id => salon.customers.get(id) ?? [])
      .filter(each => sees(me, role, each) && isRequested({ ...each, isInvalid: 'N' }))
    return ok(customers.flatMap(each => calculateTargets(salon, each, readMonth(year, month))))
  })

  forStaff<typeof getUserKpiTotal>('GET /cashier/{merchantId}/user_kpi/total', ({ salon, me, role, query }) => {
    const now = Date.now()
    const today = midnight(now)
    const month = new Date(today).setDate(1)
    const userIds = countedStaff(salon, me, role) ?? (Number(query.userId) ? [Number(query.userId)] : undefined)
    const shops = ids(query.shopIdList).filter(id => seesShop(me, id))
    const { departmentNo } = query
    const bills = departmentNo ? salon.bills.where(bill => bill.departmentList.includes(departmentNo)) : salon.bills.toJSON()

    const totals: KpiTotals = {}
    for (const [word, from] of [['total', month], ['today', today]] as const) {
      for (const shopId of shops) {
        const figures = toWire(inHundredths(addUp(bills, { from, until: now, shopId, userIds })))
        for (const [name, value] of Object.entries(figures)) {
          const field = word + name
          totals[field] = (totals[field] ?? 0) + value
        }
      }
    }
    const { totalTotalConsumeKpi: totalConsumeKpi, ...rest } = totals
    return ok({ ...rest, totalConsumeKpi })
  })
}
