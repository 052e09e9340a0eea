import type { StaffCall } from '../api'
import type { Booking } from '../salon/records'
import { hasPermission, seesShop } from '../sign-in/roles'

type Caller = Pick<StaffCall, 'me' | 'role' | 'salon'>

/** Whether `no` is the user's own staff number. For an adviser, the numbers of the adviser's group count, too. */
export const isOfTeam = ({ me, role }: Pick<Caller, 'me' | 'role'>, no?: string) =>
  no === me.no || (role === 'FIRST' && !!me.groupUserNos?.includes(no!))

/** Whether the user works as a shop owner or for head office. Both may see and plan everything in their shops. */
export const managesShop = ({ role }: Pick<Caller, 'role'>) => role === 'SHOP' || role === 'MERCHANT'

/**
 * Returns a filter for the bookings that the user may see. For managers and employees with a permission, these are all bookings of their
 * shops, for others their own, those of their group, and bookings without an employee.
 */
export function bookingFilter(call: Caller) {
  const { me, salon } = call
  const seesAll = managesShop(call) || hasPermission(me, 'bookForAllStaff') || hasPermission(me, 'seeAllStaffOnBoard')
  return ({ shopId, userId }: Booking) => seesShop(me, shopId) && (seesAll || !userId || isOfTeam(call, salon.staff.get(userId)?.no))
}

/**
 * The app uses `seeAllStaffOnBoard` only for blocked times on the board, and otherwise has the same rules
 * (`web/appointments/booking-detail/change-permission.ts`).
 */
export function canChangeBooking(call: Caller, { shopId, userId, createUser }: Booking) {
  const { me, salon } = call
  return (
    seesShop(me, shopId)
    && (managesShop(call)
      || hasPermission(me, 'seeAllStaffOnBoard')
      || !userId
      || isOfTeam(call, salon.staff.get(userId)?.no)
      || createUser.mobile === me.mobile)
  )
}
