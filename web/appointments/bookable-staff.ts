import { servesCustomers } from '@/core/metadata/roles'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { getOwnStaff } from '@/salon/own-staff'

const isBookable = ({ isReservation, status }: StaffUser) => isReservation === 'Y' && status === 'NORMAL'

/**
 * Returns the employees of a shop whom the user can book. Head office, shop owners and users with the permission (`mayBookAll`) can book
 * everybody, others only their own employees (see `own-staff.ts`). The server checks this, too
 * (`merchant/appointments/booking-change-routes.ts`).
 */
export function listBookableStaff(staff: readonly StaffUser[] | undefined, shopId: Id, me: SignedInUser, mayBookAll: boolean) {
  const there = (staff ?? []).filter(each => each.shopId === shopId && isBookable(each))
  const isLimited = !mayBookAll && servesCustomers(me.managerRole)
  return isLimited ? getOwnStaff(there, me) : there
}
