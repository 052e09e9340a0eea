import type { Id } from '@/core/wire'
import type { StaffCall } from '../api'
import { Refusal } from '../replies'
import { isOfTeam, managesShop } from '../routes/booking-rights'
import type { Staff } from '../salon/records'
import { allows, listOf } from '../scope'
import { sees, seesShop } from '../sign-in/roles'
import type { Scope } from './visits'

export type Reader = Pick<StaffCall, 'me' | 'role' | 'salon'>

/** Whether somebody's work is hers to look into: her own, her group's, her shop's, everybody's. */
const leads = (reader: Reader, staff: Staff) =>
  seesShop(reader.me, staff.shopId) && (managesShop(reader) || isOfTeam(reader, staff.no))

/** What was written about a visit is open to those who lead its author, and to those who look after the customer. */
function mayRead(reader: Reader, userId: Id, customerId: Id) {
  const { salon, me, role } = reader
  const [staff, customer] = [salon.staff.get(userId), salon.customers.get(customerId)]
  return userId === me.id || (!!staff && leads(reader, staff)) || (!!customer && sees(me, role, customer))
}

export function refuseUnreadable(reader: Reader, { userId, customerId }: { userId: Id; customerId: Id }) {
  if (!mayRead(reader, userId, customerId)) throw new Refusal('AUTHORITY_FAIL', '您没有权限查看该顾客的服务日志')
}

/** As a query or a body names them; what is missing, empty or below 1 chooses nothing. */
export type WorkQuery = { [Name in 'shopId' | 'departmentNo' | 'userIds' | 'userNos' | 'customerId' | 'startTime' | 'endTime']?: unknown }

/** The staff whose work is asked for, as far as she may look into it. */
export function findStaff(reader: Reader, { shopId, departmentNo, userIds, userNos }: WorkQuery): Staff[] {
  const [shop, departments, ids, nos] = [Number(shopId) || 0, listOf(departmentNo), listOf(userIds), listOf(userNos)]
  return reader.salon.staff.where(staff =>
    leads(reader, staff) && (shop <= 0 || staff.shopId === shop)
    && allows(departments, staff.departmentNo) && allows(ids, staff.id) && allows(nos, staff.no))
}

/** What a question is about. What was written about one customer is hers in whatever shop, and by whomever, it was written. */
export function readScope(reader: Reader, asked: WorkQuery): Scope {
  const time = { from: Number(asked.startTime) || 0, until: Number(asked.endTime) || Infinity }
  const hers = Number(asked.customerId)
  if (!(hers > 0)) {
    const staff = new Set(findStaff(reader, asked).map(({ id }) => id))
    return { ...time, covers: userId => staff.has(userId) }
  }
  const [ids, nos] = [listOf(asked.userIds), listOf(asked.userNos)]
  return {
    ...time,
    covers: (userId, customerId) =>
      customerId === hers && allows(ids, userId) && allows(nos, reader.salon.staff.get(userId)?.no) && mayRead(reader, userId, customerId),
  }
}
