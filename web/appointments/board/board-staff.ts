import { isAdviser, isBeautician, overseesStaff, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { ownStaff, staffToBook } from '@/salon/booking/staff'

interface Rights {
  /** `YY102`: all of the shop's staff, not her own alone. */
  seesAll: boolean
  /** `YY1020`: may look at her colleagues' appointments. */
  viewsOthers: boolean
  /** `YY101`: may book anyone. */
  booksAll: boolean
}

/** Whose columns somebody sees, and what she may do in them. */
export interface BoardStaff {
  shown: StaffUser[]
  /** There are colleagues' columns beside her own. */
  seesOthers: boolean
  viewsOthers: boolean
  isOwn: (id: Id) => boolean
  /** Whether she may deal with appointments that nobody has. */
  mayTakeOpen: boolean
  mayBook: (id: Id | undefined) => boolean
  /** Whether she may say that one of them is away all day. */
  maySendAway: (id: Id) => boolean
  /** She has but one column, as wide as the screen. */
  isAlone: boolean
}

export function boardStaff(staff: readonly StaffUser[], shopId: Id, me: SignedInUser, rights: Rights): BoardStaff {
  const isManager = !servesCustomers(me.managerRole)
  const there = staffToBook(staff, shopId, me, true)
  const own = isManager ? there : ownStaff(there, me)
  const seesOthers = !isManager && rights.seesAll
  const isOwn = (id: Id) => own.some(each => each.id === id)
  const isFree = !seesOthers || rights.booksAll
  return {
    shown: seesOthers ? [...own, ...there.filter(({ id }) => !isOwn(id))] : own,
    seesOthers,
    viewsOthers: !seesOthers || rights.viewsOthers,
    isOwn,
    mayTakeOpen: overseesStaff(me.managerRole),
    mayBook: id => isFree || (id === undefined ? isAdviser(me.managerRole) : isOwn(id)),
    // Without the right to see all, nobody has said which of the staff are hers.
    maySendAway: id => isManager || (seesOthers && isOwn(id)),
    isAlone: isBeautician(me.managerRole) && !rights.seesAll,
  }
}
