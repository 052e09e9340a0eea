import type { TargetScope } from '@/core/calls/kpi'
import type { ManagerRole, PositionNo } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import { countedStaff } from '../routes/kpi'
import type { Bill, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { seesShop } from '../sign-in/roles'

/** An employee in one of their positions. Employees with two positions have targets for each. */
export interface TargetedEmployee {
  staff: Staff
  positionNo: PositionNo
}

/** The shop, department and month of a request. */
export interface ReadScope {
  shopId: Id
  departmentNo?: string
  year: number
  /** From 1 to 12. */
  month: number
  /** Start of the month and of the next one. */
  from: EpochMs
  until: EpochMs
}

export function readScope(me: Staff, query: { [Name in keyof TargetScope]?: string }): ReadScope {
  const [shopId, year, month] = [query.shopId, query.year, query.month].map(Number)
  if (!(year > 2000 && month >= 1 && month <= 12)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  if (!seesShop(me, shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有查看该门店的权限')
  const [from, until] = [month - 1, month].map(place => new Date(year, place).getTime())
  return { shopId, departmentNo: query.departmentNo || undefined, year, month, from, until }
}

/** The employees with targets that the user may see, in the order of their numbers. */
export function findEmployees(salon: Salon, me: Staff, role: ManagerRole, { shopId, departmentNo }: ReadScope): TargetedEmployee[] {
  const visible = countedStaff(salon, me, role)
  return salon.staff
    .where(each => each.shopId === shopId && each.status === 'NORMAL' && each.isKpiEnable === 'Y' && (!visible || visible.includes(each.id)))
    .flatMap(staff => staff.levels
      .filter(level => !departmentNo || level.departmentNo === departmentNo)
      .map(({ positionNo }) => ({ staff, positionNo })))
}

/** The bills that the figures of a month are calculated from. Repayments count in the month in which they are made. */
export function billsOfMonth({ bills }: Salon, { shopId, departmentNo, from, until }: ReadScope): Bill[] {
  const isInMonth = (time: EpochMs) => time >= from && time < until
  return bills.where(bill => bill.shopId === shopId
    && (!departmentNo || bill.departmentList.includes(departmentNo))
    && (isInMonth(bill.submitTime) || bill.purchaseList.some(line => line.billExtList.some(each => isInMonth(each.lastUpdateTs)))))
}
