import type { getEmployeeDays, getEmployeeMonths } from '@/core/calls/kpi'
import type { DayFigure, EmployeeDay, KpiCode, KpiFigure } from '@/core/records/kpi'
import type { EpochMs } from '@/core/wire'
import { type Routes, withPermission } from '../api'
import { ok, page } from '../replies'
import { countedWork, workOf, type TargetedEmployee } from './counted-work'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findBillsOfMonth, findHelpers, findTargetedEmployees, parseScope, type MonthScope } from './employees'
import { kpiCodes, measureKpis } from './measure'
import { findTarget } from './set-targets'

/** Formats a number as the API expects it: as a text with at most two decimals. */
const formatNumber = (value: number | undefined) => (value === undefined ? '' : String(Math.round(value * 100) / 100))

function findMonthTarget(salon: Salon, { staff, positionNo, isHelper }: TargetedEmployee, { year, month }: MonthScope, kpiType: KpiCode) {
  return isHelper ? undefined : findTarget(salon, { year, month, userId: staff.id, positionNo, kpiType })?.kpi
}

function calculateDayTarget(target: number, dayOfMonth: number, days: number) {
  const share = Math.floor(target / days)
  return dayOfMonth === days ? target - share * (days - 1) : share
}

/** Returns an employee's targets and results for each day of a month. Future days only have the monthly targets. */
function listEmployeeDays(
  salon: Salon,
  employee: TargetedEmployee,
  scope: MonthScope,
  bills: Bill[],
  codes: KpiCode[],
  now: EpochMs,
): EmployeeDay[] {
  const { from, shopId, year, month } = scope
  const work = workOf(employee)
  const days = new Date(year, month, 0).getDate()
  const targets = Object.fromEntries(kpiCodes.map(code => [code, findMonthTarget(salon, employee, scope, code)]))

  /**
   * Returns a day's target and result for each KPI. The differences are what is missing to reach the targets, and negative if a target was
   * exceeded.
   */
  function calculateDayFigures(dayOfMonth: number): DayFigure[] {
    const start = new Date(year, month - 1, dayOfMonth).getTime()
    const until = new Date(year, month - 1, dayOfMonth + 1).getTime()
    if (start > now) return []
    const done = measureKpis(bills, { from: start, until, shopId, ...work })
    const sum = measureKpis(bills, { from, until, shopId, ...work })
    return codes.map(kpiType => {
      const target = targets[kpiType]
      const share = target === undefined ? undefined : calculateDayTarget(target, dayOfMonth, days)
      return {
        kpiType,
        kpiTarget: formatNumber(share),
        kpiValue: formatNumber(done[kpiType]),
        kpiCumulative: formatNumber(sum[kpiType]),
        kpiDayDifference: formatNumber(share === undefined ? undefined : share - done[kpiType]),
        kpiMonthDifference: formatNumber(target === undefined ? undefined : target - sum[kpiType]),
      }
    })
  }

  const monthTargets = {
    cash: formatNumber(targets.CASH),
    consume: formatNumber(targets.CONSUME),
    card: formatNumber(targets.CARD),
    customerCount: formatNumber(targets.CUSTOMER_COUNT),
    customerTimes: formatNumber(targets.CUSTOMER_TIMES),
    customerDevelop: formatNumber(targets.CUSTOMER_DEVELOP),
    customerHold: formatNumber(targets.CUSTOMER_HOLD),
    propertyCount: formatNumber(targets.PROPERTY_COUNT),
  }
  return Array.from({ length: days }, (_, index) => ({
    userId: employee.staff.id,
    positionNo: employee.positionNo,
    time: index + 1,
    days,
    ...monthTargets,
    userKpiVoList: calculateDayFigures(index + 1),
  }))
}

export const figureRoutes: Routes = withPermission('openTargets', ({ forStaff }) => {
  forStaff<typeof getEmployeeMonths>('GET /report/{merchantId}/shop_kpi', ({ query, ...call }) => {
    const { salon, me, role } = call
    const scope = parseScope(me, query)
    const bills = findBillsOfMonth(salon, scope)
    const employees = findTargetedEmployees(salon, me, role, scope)
    const { from, until, shopId } = scope

    const totals = measureKpis(bills, { from, until, shopId, ...countedWork(salon, me, role) })
    const shopKpiTotalVOList = kpiCodes.map((kpiType): KpiFigure => {
      const targets = employees.flatMap(employee => findMonthTarget(salon, employee, scope, kpiType) ?? [])
      const sum = targets.length ? targets.reduce((one, other) => one + other) : undefined
      return { kpiType, kpiTarget: formatNumber(sum), kpiValue: formatNumber(totals[kpiType]) }
    })

    const { content, count } = page([...employees, ...findHelpers(call, scope, bills)], query)
    const rows = content.map((employee, index) => {
      const { id: userId, name: userName, avatar } = employee.staff
      const results = measureKpis(bills, { from, until, shopId, ...workOf(employee) })
      return {
        userId,
        userName,
        avatar,
        position: employee.positionNo,
        shopKpiVOList: kpiCodes.map(kpiType => ({
          kpiType,
          kpiTarget: formatNumber(findMonthTarget(salon, employee, scope, kpiType)),
          kpiValue: formatNumber(results[kpiType]),
        })),
        ...(!index && { shopKpiTotalVOList }),
      }
    })
    return ok(rows, { count })
  })

  forStaff<typeof getEmployeeDays>('GET /report/{merchantId}/user_kpi', ({ query, ...call }) => {
    const { salon, me, role } = call
    const { userId, positionNo, kpiType } = query as Record<string, string | undefined>
    const scope = parseScope(me, query)
    const bills = findBillsOfMonth(salon, scope)
    const codes = kpiCodes.filter(code => !kpiType || code === kpiType)
    const now = Date.now()
    const members = findTargetedEmployees(salon, me, role, scope)
    const employees = userId ? [...members, ...findHelpers(call, scope, bills)].filter(({ staff }) => staff.id === Number(userId)) : members
    return ok(
      employees
        .filter(each => !positionNo || each.positionNo === positionNo)
        .flatMap(employee => listEmployeeDays(salon, employee, scope, bills, codes, now)),
      { timestamp: now },
    )
  })
})
