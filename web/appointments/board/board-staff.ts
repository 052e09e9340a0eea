import { isAdviser, isBeautician, overseesStaff, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { staffToBook } from '@/salon/booking/staff'
import { ownStaff } from '@/salon/own-staff'

interface Permissions {
  /** See the columns of all employees, not only the own ones. */
  seesAll: boolean
  /** Open the bookings of others. */
  viewsOthers: boolean
  /** Book for everybody. */
  booksAll: boolean
}

/** The employees whose columns a user sees on the board, and what the user may do in them. */
export interface BoardStaff {
  shown: StaffUser[]
  /** Whether there are columns of colleagues beside the own ones. */
  seesOthers: boolean
  viewsOthers: boolean
  isOwn: (id: Id) => boolean
  /** Whether the user may change unassigned bookings. */
  mayTakeOpen: boolean
  mayBook: (id: Id | undefined) => boolean
  /** Whether the user may mark an employee as away for the day. */
  maySendAway: (id: Id) => boolean
  /** Whether the board shows all employees who can be booked. */
  isComplete: boolean
  /** Whether the user serves customers but can't be booked, and so has no column. */
  isWithoutColumn: boolean
  /** Whether the user is the only employee on the board. The column is then as wide as the screen and needs no header. */
  isAlone: boolean
}

export function boardStaff(staff: readonly StaffUser[], shopId: Id, me: SignedInUser, permissions: Permissions): BoardStaff {
  const isManager = !servesCustomers(me.managerRole)
  const there = staffToBook(staff, shopId, me, true)
  const own = isManager ? there : ownStaff(there, me)
  const seesOthers = !isManager && permissions.seesAll
  const isOwn = (id: Id) => own.some(each => each.id === id)
  const isFree = !seesOthers || permissions.booksAll
  return {
    shown: seesOthers ? [...own, ...there.filter(({ id }) => !isOwn(id))] : own,
    seesOthers,
    viewsOthers: !seesOthers || permissions.viewsOthers,
    isOwn,
    mayTakeOpen: overseesStaff(me.managerRole),
    mayBook: id => isFree || (id === undefined ? isAdviser(me.managerRole) : isOwn(id)),
    maySendAway: isOwn,
    isComplete: isManager || seesOthers,
    isWithoutColumn: !isManager && !there.some(({ id }) => id === me.id),
    isAlone: isBeautician(me.managerRole) && !permissions.seesAll,
  }
}
