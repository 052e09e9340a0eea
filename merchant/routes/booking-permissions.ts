import type { StaffCall } from '../api'
import type { Booking } from '../salon/records'
import { may, seesShop } from '../sign-in/roles'

type Caller = Pick<StaffCall, 'me' | 'role' | 'salon'>

/** Whether an employee's number is the user's own or, for an adviser, one of the group. */
export const isOfTeam = ({ me, role }: Pick<Caller, 'me' | 'role'>, no?: string) =>
  no === me.no || (role === 'FIRST' && !!me.groupUserNos?.includes(no!))

/** Whether the user is an owner or belongs to head office, and so may see and plan everything in their shops. */
export const managesShop = ({ role }: Pick<Caller, 'role'>) => role === 'SHOP' || role === 'MERCHANT'

/** Tests whether the user may see a booking: own ones, the group's, unassigned ones and, with a permission, the whole shop's. */
export function isVisibleBooking(call: Caller) {
  const { me, salon } = call
  const seesAll = managesShop(call) || may(me, 'YY101') || may(me, 'YY102')
  return ({ shopId, userId }: Booking) =>
    seesShop(me, shopId) && (seesAll || !userId || isOfTeam(call, salon.staff.get(userId)?.no))
}

/** Whether the user may change or cancel a booking. Seeing a colleague's booking isn't enough, unless the user has made it. */
export function mayChangeBooking(call: Caller, { shopId, userId, createUser }: Booking) {
  const { me, salon } = call
  return seesShop(me, shopId)
    && (managesShop(call) || may(me, 'YY102') || !userId || isOfTeam(call, salon.staff.get(userId)?.no) || createUser.mobile === me.mobile)
}
