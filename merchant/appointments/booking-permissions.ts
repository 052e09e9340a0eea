import type { StaffCall } from '../api'
import type { Booking } from '../salon/records'
import { hasPermission, seesShop } from '../sign-in/roles'

type Caller = Pick<StaffCall, 'me' | 'role' | 'salon'>

/** Whether the staff number `no` belongs to the user. For an adviser (role "FIRST"), also `true` for the numbers of the adviser's group. */
export const isOfTeam = ({ me, role }: Pick<Caller, 'me' | 'role'>, no?: string) =>
  no === me.no || (role === 'FIRST' && !!me.groupUserNos?.includes(no!))

export const managesShop = ({ role }: Pick<Caller, 'role'>) => role === 'SHOP' || role === 'MERCHANT'

/** Returns a filter for the bookings that the user may see. These include bookings without an employee. */
export function bookingFilter(call: Caller) {
  const { me, salon } = call
  const seesAll = managesShop(call) || hasPermission(me, 'bookForAllStaff') || hasPermission(me, 'seeAllStaffOnBoard')
  return ({ shopId, userId }: Booking) => seesShop(me, shopId) && (seesAll || !userId || isOfTeam(call, salon.staff.get(userId)?.no))
}

/**
 * Whether the user may change or cancel a booking or blocked time. The app has similar rules
 * (`web/appointments/booking-detail/change-permission.ts`; for blocked times `web/appointments/board/board-staff.ts`).
 */
export function canChangeBooking(call: Caller, { shopId, userId, createUser, isOccupy }: Booking) {
  const { me, salon } = call
  const employee = salon.staff.get(userId!)
  // If the employee of a booking has left the shop, the board shows the booking as unassigned, because it needs a new employee.
  const isUnassigned = employee?.status !== 'NORMAL' || employee.shopId !== shopId
  return (
    seesShop(me, shopId)
    && (managesShop(call)
      || (isOccupy !== 'N' && hasPermission(me, 'seeAllStaffOnBoard') && hasPermission(me, 'openBookingsOfOthers'))
      || isUnassigned
      || isOfTeam(call, employee.no)
      || createUser.mobile === me.mobile)
  )
}
