import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { ownStaff } from '@/salon/own-staff'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'

/** If no employee is selected, selects the user, unless the user manages a shop: then the logs of all employees are shown. */
export function orOwnLogs(selection: ShopBarSelection, { id, name, managerRole }: SignedInUser): ShopBarSelection {
  return selection.user.length || !servesCustomers(managerRole) ? selection : { ...selection, user: [{ id, name, positionNo: managerRole }] }
}

/** Returns the initial selection: for an adviser, the employees of the adviser's group. */
export function startWithOwnGroup(start: ShopBarSelection, user: SignedInUser, staff: readonly StaffUser[] = []) {
  const colleagues = staff.filter(({ shopId }) => shopId === user.shopId)
  return orOwnLogs({ ...start, user: isAdviser(user.managerRole) ? ownStaff(colleagues, user) : [] }, user)
}
