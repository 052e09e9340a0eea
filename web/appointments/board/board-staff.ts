import { isAdviser, isBeautician, overseesStaff, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { listBookableStaff } from '../bookable-staff'
import { getOwnStaff } from '@/salon/own-staff'

interface Permissions {
  canSeeAllStaff: boolean
  canOpenOthers: boolean
  canBookForAll: boolean
}

export interface BoardStaff {
  shown: StaffUser[]
  /** Whether the board also shows employees outside the user's group. */
  seesOthers: boolean
  canOpenOthers: boolean
  /** Whether an employee is the user or in the user's group. For managers, this is `true` for all employees. */
  isOwn: (id: Id) => boolean
  canChangeUnassigned: boolean
  /** Whether the user may create bookings for an employee, or without one (`undefined`). */
  canBook: (id: Id | undefined) => boolean
  canBlockDay: (id: Id) => boolean
  showsAllStaff: boolean
  /** Whether the user serves customers but can't be booked, and therefore has no column. */
  isWithoutColumn: boolean
  /** Whether the board has only the user's own column, which is as wide as the screen and needs no header. */
  isAlone: boolean
}

/**
 * Returns which employees the board shows, and what the user may do in their columns. Head office and shop owners see all employees who
 * take bookings, advisers their group, and beauticians only themselves. With `canSeeAllStaff`, the other employees are shown after these.
 */
export function getBoardStaff(staff: readonly StaffUser[], shopId: Id, me: SignedInUser, permissions: Permissions): BoardStaff {
  const isManager = !servesCustomers(me.managerRole)
  const there = listBookableStaff(staff, shopId, me, true)
  const own = isManager ? there : getOwnStaff(there, me)
  const seesOthers = !isManager && permissions.canSeeAllStaff
  const isOwn = (id: Id) => own.some(each => each.id === id)
  const isFree = !seesOthers || permissions.canBookForAll
  return {
    shown: seesOthers ? [...own, ...there.filter(({ id }) => !isOwn(id))] : own,
    seesOthers,
    canOpenOthers: !seesOthers || permissions.canOpenOthers,
    isOwn,
    canChangeUnassigned: overseesStaff(me.managerRole),
    canBook: id => isFree || (id === undefined ? isAdviser(me.managerRole) : isOwn(id)),
    canBlockDay: isOwn,
    showsAllStaff: isManager || seesOthers,
    isWithoutColumn: !isManager && !there.some(({ id }) => id === me.id),
    isAlone: isBeautician(me.managerRole) && !permissions.canSeeAllStaff,
  }
}
