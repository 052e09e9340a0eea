import type { getEmployeeDays, getEmployeeMonths } from '@/core/calls/kpi'
import type { DayFigure, EmployeeDay, KpiCode, KpiFigure } from '@/core/records/kpi'
import type { EpochMs } from '@/core/wire'
import { type Routes, withPermission } from '../api'
import { ok, page } from '../replies'
import { countedStaff } from '../routes/kpi'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { billsOfMonth, findEmployees, readScope, type ReadScope, type TargetedEmployee } from './employees'
import { kpiCodes, measure } from './measure'
import { findTarget } from './set-targets'

/** Amounts travel as decimal texts; a missing one is empty. */
const write = (value: number | undefined) => (value === undefined ? '' : String(Math.round(value * 100) / 100))

function targetOf(salon: Salon, { staff, positionNo }: TargetedEmployee, { year, month }: ReadScope, kpiType: KpiCode) {
  return findTarget(salon, { year, month, userId: staff.id, positionNo, kpiType })?.kpi
}

/** The share of a monthly target that falls to a day. The last day takes what is left. */
function dayTarget(target: number, time: number, days: number) {
  const share = Math.floor(target / days)
  return time === days ? target - share * (days - 1) : share
}

/** An employee's days of a month. Days to come have no figures. */
function daysOf(salon: Salon, employee: TargetedEmployee, scope: ReadScope, bills: Bill[], codes: KpiCode[], now: EpochMs): EmployeeDay[] {
  const { from, shopId, year, month } = scope
  const userIds = [employee.staff.id]
  const days = new Date(year, month, 0).getDate()
  const targets = Object.fromEntries(kpiCodes.map(code => [code, targetOf(salon, employee, scope, code)]))

  function figuresOf(time: number): DayFigure[] {
    const [start, until] = [time, time + 1].map(day => new Date(year, month - 1, day).getTime())
    if (start > now) return []
    const done = measure(bills, { from: start, until, shopId, userIds })
    const sum = measure(bills, { from, until, shopId, userIds })
    return codes.map(kpiType => {
      const target = targets[kpiType]
      const share = target === undefined ? undefined : dayTarget(target, time, days)
      return {
        kpiType,
        kpiTarget: write(share),
        kpiValue: write(done[kpiType]),
        kpiCumulative: write(sum[kpiType]),
        kpiDayDifference: write(share === undefined ? undefined : share - done[kpiType]),
        kpiMonthDifference: write(target === undefined ? undefined : target - sum[kpiType]),
      }
    })
  }

  const monthTargets = {
    cash: write(targets.CASH),
    consume: write(targets.CONSUME),
    card: write(targets.CARD),
    customerCount: write(targets.CUSTOMER_COUNT),
    customerTimes: write(targets.CUSTOMER_TIMES),
    customerDevelop: write(targets.CUSTOMER_DEVELOP),
    customerHold: write(targets.CUSTOMER_HOLD),
    propertyCount: write(targets.PROPERTY_COUNT),
  }
  return Array.from({ length: days }, (_, index) => ({
    userId: employee.staff.id,
    positionNo: employee.positionNo,
    time: index + 1,
    days,
    ...monthTargets,
    userKpiVoList: figuresOf(index + 1),
  }))
}

/** Targets beside the results, which are calculated from the bills. */
export const figureRoutes: Routes = withPermission('MAPP020', ({ forStaff }) => {
  forStaff<typeof getEmployeeMonths>('GET /report/{merchantId}/shop_kpi', ({ salon, me, role, query }) => {
    const scope = readScope(me, query)
    const employees = findEmployees(salon, me, role, scope)
    const bills = billsOfMonth(salon, scope)
    const { from, until, shopId } = scope

    const totals = measure(bills, { from, until, shopId, userIds: countedStaff(salon, me, role) })
    const shopKpiTotalVOList = kpiCodes.map((kpiType): KpiFigure => {
      const targets = employees.flatMap(employee => targetOf(salon, employee, scope, kpiType) ?? [])
      const sum = targets.length ? targets.reduce((one, other) => one + other) : undefined
      return { kpiType, kpiTarget: write(sum), kpiValue: write(totals[kpiType]) }
    })

    const { content, count } = page(employees, query)
    const rows = content.map((employee, index) => {
      const { id: userId, name: userName, avatar } = employee.staff
      const results = measure(bills, { from, until, shopId, userIds: [userId] })
      return {
        userId,
        userName,
        avatar,
        position: employee.positionNo,
        shopKpiVOList: kpiCodes.map(kpiType => (
          { kpiType, kpiTarget: write(targetOf(salon, employee, scope, kpiType)), kpiValue: write(results[kpiType]) })),
        ...(!index && { shopKpiTotalVOList }),
      }
    })
    return ok(rows, { count })
  })

  forStaff<typeof getEmployeeDays>('GET /report/{merchantId}/user_kpi', ({ salon, me, role, query }) => {
    const { userId, positionNo, kpiType } = query as Record<string, string | undefined>
    const scope = readScope(me, query)
    const bills = billsOfMonth(salon, scope)
    const codes = kpiCodes.filter(code => !kpiType || code === kpiType)
    const now = Date.now()
    const employees = findEmployees(salon, me, role, scope)
      .filter(({ staff, positionNo: no }) => (!userId || staff.id === Number(userId)) && (!positionNo || no === positionNo))
    return ok(employees.flatMap(employee => daysOf(salon, employee, scope, bills, codes, now)), { timestamp: now })
  })
})
