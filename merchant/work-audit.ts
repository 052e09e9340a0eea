import type { StaffCall } from './api'
import { findStaff, type Reader, type WorkQuery } from './logbook/readers'
import { managesShop } from './routes/booking-rights'
import type { CustomerAction, Reservation, Staff } from './salon/records'
import type { Salon } from './salon/salon'
import { findByNo } from './salon/staff'
import { listOf } from './scope'
import { seesShop } from './sign-in/roles'

/*
 * What managers look through, each kind found in one place, so that a figure opens a list of its length.
 */

interface Time {
  startTime?: unknown
  endTime?: unknown
}

export const periodFilter = ({ startTime, endTime }: Time) => (time: number) =>
  time >= (Number(startTime) || 0) && time <= (Number(endTime) || Infinity)

/** Appointments of a time, by whose they are; the id 0 asks for those that are nobody's yet. */
export function findBookings(reader: Reader, asked: WorkQuery): Reservation[] {
  const staff = new Set(findStaff(reader, asked).map(({ id }) => id))
  const [isThen, ids, shopId] = [periodFilter(asked), listOf(asked.userIds), Number(asked.shopId) || 0]
  const isNobodys = ({ userId, shopId: shop }: Reservation) =>
    !userId && managesShop(reader) && seesShop(reader.me, shop) && (shopId <= 0 || shop === shopId)
    && !listOf(asked.departmentNo).length && (!ids.length || ids.includes('0'))
  return reader.salon.reservations.where(each =>
    !!each.customerId && isThen(each.startTime) && (staff.has(each.userId!) || isNobodys(each)))
}

export const hasCome = ({ status }: Reservation) => status === 'SETTLED' || status === 'BILL'

/** Whose a to-do is: the adviser's who looks after the customer, else of whoever has added it. */
export function ownerFinder({ staff, customers }: Salon) {
  const byNo = findByNo(staff)
  return ({ customerId, createUser }: CustomerAction): Staff | undefined => {
    const { shopId, distributionUserNo } = customers.get(customerId)!
    return byNo(shopId, distributionUserNo) ?? staff.get(createUser.id)
  }
}

/** The to-dos of a time, about customers of hers. */
export function findToDos({ customers, salon }: Pick<StaffCall, 'customers' | 'salon'>, asked: Parameters<typeof customers>[0] & Time) {
  const hers = new Set(customers(asked).map(each => each.id))
  const isThen = periodFilter(asked)
  return salon.actions.where(action => hers.has(action.customerId) && isThen(action.actionTime))
}

