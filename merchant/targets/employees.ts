import type { TargetScope } from '@/core/calls/kpi'
import type { ManagerRole } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import type { StaffCall } from '../api'
import { Refusal } from '../replies'
import { countedStaff, workOf, type TargetedEmployee } from './counted-work'
import { findCreditedStaff } from '../salon/bill-lines'
import { isBillOfPeriod } from '../salon/figures'
import type { Period } from '../salon/periods'
import type { Bill, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { wasEmployedAfter } from '../salon/staff'
import { seesShop } from '../sign-in/roles'
import { measureKpis } from './measure'

export interface MonthScope extends Period {
  shopId: Id
  departmentNo?: string
  year: number
  /** Month from 1 to 12. */
  month: number
}

export function parseScope(me: Staff, query: { [Name in keyof TargetScope]?: string }): MonthScope {
  const [shopId, year, month] = [Number(query.shopId), Number(query.year), Number(query.month)]
  if (!(year > 2000 && month >= 1 && month <= 12)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  if (!seesShop(me, shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
  const from = new Date(year, month - 1).getTime()
  const until = new Date(year, month).getTime()
  return { shopId, departmentNo: query.departmentNo || undefined, year, month, from, until }
}

/**
 * Returns the employees who have targets and whose figures the user may see, once for each of their positions. Includes employees who have
 * left since the month began.
 */
export function findTargetedEmployees(
  salon: Salon,
  me: Staff,
  role: ManagerRole,
  { shopId, departmentNo, from }: MonthScope,
): TargetedEmployee[] {
  const visible = countedStaff(salon, me, role)
  return salon.staff
    .where(
      each => each.shopId === shopId && wasEmployedAfter(each, from) && each.isKpiEnable === 'Y' && (!visible || visible.includes(each.id)),
    )
    .flatMap(staff =>
      staff.levels.filter(level => !departmentNo || level.departmentNo === departmentNo).map(({ positionNo }) => ({ staff, positionNo })),
    )
}

/**
 * Returns the bills that change a month's figures. These include cancelled bills, and earlier ones from which a debt was repaid in the
 * month.
 */
export function findBillsOfMonth({ bills }: Salon, { shopId, departmentNo, ...period }: MonthScope): Bill[] {
  return bills.where(
    bill => bill.shopId === shopId && (!departmentNo || bill.departmentList.includes(departmentNo)) && isBillOfPeriod(bill, period),
  )
}

/**
 * Returns the employees who have contributed to these bills but aren't in the result of `findTargetedEmployees`, such as helpers from
 * another shop or department.
 */
export function findHelpers(
  { salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>,
  scope: MonthScope,
  bills: Bill[],
): TargetedEmployee[] {
  const visible = countedStaff(salon, me, role)
  const members = findTargetedEmployees(salon, me, role, scope).map(({ staff, positionNo }) => `${staff.id}-${positionNo}`)
  return [...new Set(bills.flatMap(bill => [...findCreditedStaff(bill).keys()]))]
    .flatMap(id => salon.staff.get(id) ?? [])
    .flatMap(staff => staff.levels.map(({ positionNo }) => ({ staff, positionNo, isHelper: true })))
    .filter(({ staff, positionNo }) => (!visible || visible.includes(staff.id)) && !members.includes(`${staff.id}-${positionNo}`))
    .filter(helper => Object.values(measureKpis(bills, { ...scope, ...workOf(helper) })).some(result => result > 0))
}
