import type { StaffCall } from '../api'
import { findStaff, type Reader, type WorkQuery } from './readers'
import { managesShop } from '../appointments/booking-permissions'
import { percent } from '../salon/figures'
import type { CustomerAction, Booking, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { createStaffFinder } from '../salon/staff'
import { listOf } from '../scope'
import { seesShop } from '../sign-in/roles'

/**
 * Lists and figures of the managers' audits of to-dos and bookings use the functions of this file, so that a figure opens a list of the
 * same length. The figures are in `work-audit-routes.ts`, and those of service logs in `log-figure-routes.ts`.
 */

interface Time {
  startTime?: unknown
  endTime?: unknown
}

export const periodFilter =
  ({ startTime, endTime }: Time) =>
  (time: number) =>
    time >= (Number(startTime) || 0) && time <= (Number(endTime) || Infinity)

/**
 * Returns the requested bookings of employees whose work the user may see, including cancelled ones but no blocked times. Managers also get
 * bookings without an employee, if no department is selected and `userIds` is empty or contains 0. Ignores the query's `customerId`.
 */
export function findBookings(reader: Reader, query: WorkQuery): Booking[] {
  const staff = new Set(findStaff(reader, query).map(({ id }) => id))
  const [isInPeriod, ids, shopId] = [periodFilter(query), listOf(query.userIds), Number(query.shopId) || 0]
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

/** Returns the percentage of bookings to which the customer came. Past bookings that were cancelled count as missed. */
export function calculateShowRate(bookings: Booking[]) {
  const came = bookings.filter(hasCome)
  const missed = bookings.filter(each => !hasCome(each) && each.startTime <= Date.now())
  return percent(came.length, came.length + missed.length)
}

/**
 * Returns a function that finds the employee who is responsible for a to-do: the customer's adviser or, without one, the author of the
 * to-do.
 */
export function ownerFinder({ staff, customers }: Salon) {
  const byNo = createStaffFinder(staff)
  return ({ customerId, createUser }: CustomerAction): Staff | undefined => {
    const { shopId, distributionUserNo } = customers.get(customerId)!
    return byNo(shopId, distributionUserNo) ?? staff.get(createUser.id)
  }
}

export function findToDos({ customers, salon }: Pick<StaffCall, 'customers' | 'salon'>, query: Parameters<typeof customers>[0] & Time) {
  const customerIds = new Set(customers(query).map(each => each.id))
  const isInPeriod = periodFilter(query)
  return salon.actions.where(action => customerIds.has(action.customerId) && isInPeriod(action.actionTime))
}
