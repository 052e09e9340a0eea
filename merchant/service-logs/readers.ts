import type { Id } from '@/core/wire'
import type { StaffCall } from '../api'
import { Refusal } from '../replies'
import { isOfTeam, managesShop } from '../appointments/booking-permissions'
import type { Staff } from '../salon/records'
import { isSelected, listOf } from '../scope'
import { seesCustomer, seesShop } from '../sign-in/roles'
import type { Scope } from './visits'

export type Reader = Pick<StaffCall, 'me' | 'role' | 'salon'>

const canSeeWork = (reader: Reader, staff: Staff) =>
  seesShop(reader.me, staff.shopId) && (managesShop(reader) || isOfTeam(reader, staff.no))

function canReadLog(reader: Reader, userId: Id, customerId: Id) {
  const { salon, me, role } = reader
  const [staff, customer] = [salon.staff.get(userId), salon.customers.get(customerId)]
  return userId === me.id || (!!staff && canSeeWork(reader, staff)) || (!!customer && seesCustomer(me, role, customer))
}

export function refuseUnreadable(reader: Reader, { userId, customerId }: { userId: Id; customerId: Id }) {
  if (!canReadLog(reader, userId, customerId)) throw new Refusal('AUTHORITY_FAIL', '您没有权限查看该顾客的服务日志')
}

/**
 * Selects bookings, visits or logs by employee, customer and period. A missing or empty value selects everything, and so does a `shopId` or
 * `customerId` below 1.
 */
export type WorkQuery = { [Name in 'shopId' | 'departmentNo' | 'userIds' | 'userNos' | 'customerId' | 'startTime' | 'endTime']?: unknown }

export function findStaff(reader: Reader, { shopId, departmentNo, userIds, userNos }: WorkQuery): Staff[] {
  const [shop, departments, ids, nos] = [Number(shopId) || 0, listOf(departmentNo), listOf(userIds), listOf(userNos)]
  return reader.salon.staff.where(
    staff =>
      canSeeWork(reader, staff)
      && (shop <= 0 || staff.shopId === shop)
      && isSelected(departments, staff.departmentNo)
      && isSelected(ids, staff.id)
      && isSelected(nos, staff.no),
  )
}

/**
 * Returns the scope that a query selects, without work that the user may not see. If the query contains a customer, ignores the shop and
 * department. For one of the user's own customers, the scope includes the work of all employees in the query.
 */
export function readScope(reader: Reader, query: WorkQuery): Scope {
  const time = { from: Number(query.startTime) || 0, until: Number(query.endTime) || Infinity }
  const onlyCustomer = Number(query.customerId)
  if (!(onlyCustomer > 0)) {
    const staff = new Set(findStaff(reader, query).map(({ id }) => id))
    return { ...time, covers: userId => staff.has(userId) }
  }
  const [ids, nos] = [listOf(query.userIds), listOf(query.userNos)]
  return {
    ...time,
    covers: (userId, customerId) =>
      customerId === onlyCustomer
      && isSelected(ids, userId)
      && isSelected(nos, reader.salon.staff.get(userId)?.no)
      && canReadLog(reader, userId, customerId),
  }
}
