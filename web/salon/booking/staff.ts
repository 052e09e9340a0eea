import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'

const isBookable = ({ isReservation, status }: StaffUser) => isReservation === 'Y' && status === 'NORMAL'

/** Of an adviser with a group those in it; of others only they themselves. */
export function ownStaff<Staff extends StaffUser>(staff: readonly Staff[], me: SignedInUser): Staff[] {
  const { id, groupNo } = me
  if (isAdviser(me.managerRole) && groupNo) return staff.filter(each => each.groupNo === groupNo || each.groupSubNo === groupNo)
  return staff.filter(each => each.id === id)
}

/**
 * The staff of a shop whom somebody may book: all of them with that right (`YY101`), as a shop's owner or at head
 * office; else her own.
 */
export function staffToBook(staff: readonly StaffUser[] | undefined, shopId: Id, me: SignedInUser, mayBookAll: boolean) {
  const there = (staff ?? []).filter(each => each.shopId === shopId && isBookable(each))
  const isLimited = !mayBookAll && servesCustomers(me.managerRole)
  return isLimited ? ownStaff(there, me) : there
}
