import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { ownStaff } from '@/salon/booking/staff'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'

/** Who works with customers and chooses nobody reads her own logs; who leads a shop reads everybody's. */
export function orHerOwn(selection: ShopBarSelection, { id, name, managerRole }: SignedInUser): ShopBarSelection {
  const isPosition = servesCustomers(managerRole)
  return selection.user.length || !isPosition ? selection : { ...selection, user: [{ id, name, positionNo: managerRole }] }
}

/** At first an adviser who leads a group reads what that has written. */
export function firstChoice(start: ShopBarSelection, reader: SignedInUser, staff: readonly StaffUser[] = []) {
  const colleagues = staff.filter(({ shopId }) => shopId === reader.shopId)
  return orHerOwn({ ...start, user: isAdviser(reader.managerRole) ? ownStaff(colleagues, reader) : [] }, reader)
}
