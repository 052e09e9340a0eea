import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { getOwnStaff } from '@/salon/own-staff'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'

/** Selects the user if no employee is selected. Users who don't serve customers see the logs of all employees instead. */
export function selectUserByDefault(selection: ShopBarSelection, { id, name, managerRole }: SignedInUser): ShopBarSelection {
  return selection.user.length || !servesCustomers(managerRole)
    ? selection
    : { ...selection, user: [{ id, name, positionNo: managerRole }] }
}

/** Returns the selection with which the page opens. For advisers, it contains the employees of their group. */
export function initialSelection(start: ShopBarSelection, user: SignedInUser, staff: readonly StaffUser[] = []) {
  const colleagues = staff.filter(({ shopId }) => shopId === user.shopId)
  return selectUserByDefault({ ...start, user: isAdviser(user.managerRole) ? getOwnStaff(colleagues, user) : [] }, user)
}
