import { leadsShops } from '@/core/metadata/roles'
import type { Booking } from '@/core/records/booking'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import { getOwnStaff } from '@/salon/own-staff'

/**
 * Returns whether the user may change or cancel a booking. Managers may change all bookings, advisers those of their group, and
 * beauticians their own.
 * All users may change unassigned bookings, and bookings that they have made.
 */
export function canChangeBooking({ userId, createUser }: Booking, user: SignedInUser, staff: readonly StaffUser[] = []) {
  const { id, mobile, managerRole } = user
  if (leadsShops(managerRole) || userId === id || (!!mobile && createUser?.mobile === mobile)) return true
  return !userId || getOwnStaff(staff, user).some(each => each.id === userId)
}
