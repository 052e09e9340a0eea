import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { getOwnStaff } from '@/salon/own-staff'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'

export function selectUserByDefault(selection: ShopBarSelection, { id, name, managerRole }: SignedInUser): ShopBarSelection {
  return selection.user.length || !servesCustomers(managerRole)
    ? selection
    : { ...selection, user: [{ id, name, positionNo: managerRole }] }
}

/**
 * Returns the selection with which the page opens: for advisers with the employees of their group, for beauticians with themselves, and for
 * others without employees, which stands for all.
 */
export function selectInitialStaff(start: ShopBarSelection, user: SignedInUser, staff: readonly StaffUser[] = []) {
  const colleagues = staff.filter(({ shopId }) => shopId === user.shopId)
  return selectUserByDefault({ ...start, user: isAdviser(user.managerRole) ? getOwnStaff(colleagues, user) : [] }, user)
}
