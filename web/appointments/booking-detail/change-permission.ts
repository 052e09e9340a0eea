import { leadsShops } from '@/core/metadata/roles'
import type { Booking } from '@/core/records/booking'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { EpochMs } from '@/core/wire'
import { getOwnStaff } from '@/salon/own-staff'
import type { BookingRow } from '../booking-fields/booking-fields.vue'

/**
 * Returns whether the user may change or cancel a booking. Managers may change all bookings, advisers those of their group (found in
 * `staff`), and beauticians their own. All users may change unassigned bookings, and bookings that they have made. The server checks this,
 * too (`merchant/appointments/booking-permissions.ts`).
 */
export function canChangeBooking({ userId, createUser }: Booking, user: SignedInUser, staff: readonly StaffUser[] = []) {
  const { id, mobile, managerRole } = user
  if (leadsShops(managerRole) || userId === id || (!!mobile && createUser?.mobile === mobile)) return true
  return !userId || getOwnStaff(staff, user).some(each => each.id === userId)
}

/**
 * Returns why a row of a booking can't be changed, or `undefined` if it can. An expired booking needs a new time (`start`) first, which
 * unlocks the other rows. The server has similar rules (`merchant/appointments/booking-change-routes.ts`). The board has its own reasons
 * why a booking can't be moved (`../refusals.ts`).
 */
export function findLockReason(row: BookingRow, { status }: Pick<Booking, 'status'>, start: EpochMs, now: EpochMs): string | undefined {
  if (status === 'CANCEL') return '预约已取消'
  if (status === 'SETTLED') return '预约已结算'
  if (status === 'BILL' && row !== 'time' && row !== 'items') return '预约已开单，不可修改'
  if (status === 'EXPIRED' && row !== 'day' && row !== 'time' && start <= now) return '预约已过期'
}
