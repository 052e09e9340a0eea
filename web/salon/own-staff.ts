import { isAdviser } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'

/**
 * Returns the employees in an adviser's group, including the adviser. For advisers without a group and all other users, returns only the
 * user's own record.
 */
export function getOwnStaff<Staff extends StaffUser>(staff: readonly Staff[], me: SignedInUser): Staff[] {
  const { groupNo, managerRole } = me
  if (isAdviser(managerRole) && groupNo) return staff.filter(each => each.groupNo === groupNo || each.groupSubNo === groupNo)
  return staff.filter(each => isSignedInUser(each, me))
}

export const isSignedInUser = ({ id, no }: StaffUser, me: SignedInUser) => (me.id ? id === me.id : no === me.no)
