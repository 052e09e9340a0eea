import type { StaffCall } from '../api'
import { findStaff, type Reader, type WorkQuery } from './readers'
import { managesShop } from '../appointments/booking-permissions'
import { percent } from '../salon/figures'
import type { CustomerAction, Booking, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findByNo } from '../salon/staff'
import { listOf } from '../scope'
import { seesShop } from '../sign-in/roles'

/** Lists and figures of the managers' audits use the functions of this file, so that a figure opens a list of the same length. */

interface Time {
  startTime?: unknown
  endTime?: unknown
}

export const periodFilter =
  ({ startTime, endTime }: Time) =>
  (time: number) =>
    time >= (Number(startTime) || 0) && time <= (Number(endTime) || Infinity)

/** Finds bookings by period and employee. The user id 0 selects bookings without an employee. */
export function findBookings(reader: Reader, query: WorkQuery): Booking[] {
  const staff = new Set(findStaff(reader, query).map(({ id }) => id))
  const [isInPeriod, ids, shopId] = [periodFilter(query), listOf(query.userIds), Number(query.shopId) || 0]
  /** Bookings without an employee are only shown to managers who haven't selected a department or other employees. */
  const isVisibleUnassigned = ({ userId, shopId: shop }: Booking) =>
    !userId
    && managesShop(reader)
    && seesShop(reader.me, shop)
    && (shopId <= 0 || shop === shopId)
    && !listOf(query.departmentNo).length
    && (!ids.length || ids.includes('0'))
  return reader.salon.reservations.where(
    each => !!each.customerId && isInPeriod(each.startTime) && (staff.has(each.userId!) || isVisibleUnassigned(each)),
  )
}

export const hasCome = ({ status }: Booking) => status === 'SETTLED' || status === 'BILL'

/** Returns the percentage of bookings whose customer came. Future bookings are left out. */
export function calculateShowRate(bookings: Booking[]) {
  const came = bookings.filter(hasCome)
  const missed = bookings.filter(each => !hasCome(each) && each.startTime <= Date.now())
  return percent(came.length, came.length + missed.length)
}

/** Returns a function that finds the employee who is responsible for a to-do: the customer's adviser, or otherwise its author. */
export function ownerFinder({ staff, customers }: Salon) {
  const byNo = findByNo(staff)
  return ({ customerId, createUser }: CustomerAction): Staff | undefined => {
    const { shopId, distributionUserNo } = customers.get(customerId)!
    return byNo(shopId, distributionUserNo) ?? staff.get(createUser.id)
  }
}

/** Finds to-dos about the user's customers in a period. */
export function findToDos({ customers, salon }: Pick<StaffCall, 'customers' | 'salon'>, query: Parameters<typeof customers>[0] & Time) {
  const customerIds = new Set(customers(query).map(each => each.id))
  const isInPeriod = periodFilter(query)
  return salon.actions.where(action => customerIds.has(action.customerId) && isInPeriod(action.actionTime))
}
