import { leadsShops } from '@/core/metadata/roles'
import type { Booking } from '@/core/records/booking'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { ownStaff } from '@/salon/own-staff'

/**
 * Whether the user may change or cancel a booking, however the page was opened: a shop owner every one, an adviser also those
 * of the own group, a beautician the own ones, and everybody unassigned ones and those they have made.
 */
export function canChangeBooking({ userId, createUser }: Booking, user: SignedInUser, staff: readonly StaffUser[] = []) {
  const { id, mobile, managerRole } = user
  if (leadsShops(managerRole) || userId === id || (!!mobile && createUser?.mobile === mobile)) return true
  return !userId || ownStaff(staff, user).some(each => each.id === userId)
}
