import type { StaffCall } from '../api'
import type { Reservation } from '../salon/records'
import { may, seesShop } from '../sign-in/roles'

type Caller = Pick<StaffCall, 'me' | 'role' | 'salon'>

/** Whether somebody's work is hers, or that of the group she leads. */
export const isOfTeam = ({ me, role }: Pick<Caller, 'me' | 'role'>, no?: string) =>
  no === me.no || (role === 'FIRST' && !!me.groupUserNos?.includes(no!))

/** Owners and head office plan for everybody, others with that right only. */
export const plansForAll = ({ role }: Pick<Caller, 'role'>) => role === 'SHOP' || role === 'MERCHANT'

/**
 * What a person may see of the book: all of her shop's when she may look at it or book with everybody, else what is hers, her
 * group's and nobody's.
 */
export function isOpenTo(call: Caller) {
  const { me, salon } = call
  const isWhole = plansForAll(call) || may(me, 'YY101') || may(me, 'YY102')
  return ({ shopId, userId }: Reservation) =>
    seesShop(me, shopId) && (isWhole || !userId || isOfTeam(call, salon.staff.get(userId)?.no))
}
