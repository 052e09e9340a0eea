import { getNow } from '@/core/format/clock'
import { dayLength } from '@/core/format/dates'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { CustomerDetail } from '@/core/records/customer'
import type { StaffUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { findBookableBeautician } from '@/salon/booking/bookable-beautician'
import { readHours, type BookingHours } from '@/salon/booking/hours'
import { timeAt, minute } from '@/salon/booking/span'

export function proposeBooking(customer: CustomerDetail, staff: readonly StaffUser[], hours: BookingHours, now: EpochMs) {
  const startTime = timeAt(now + dayLength, hours.opens)
  const user: Partial<StaffUser> = findBookableBeautician(customer, staff) ?? {}
  return { startTime, endTime: startTime + hours.slot * minute, shopId: customer.shopId, user }
}

export async function loadBookingProposal(customer: CustomerDetail, shopId: Id) {
  const scheme = await metadata.get(['reservationConfig'], { shops: [shopId] })
  const [config] = pickSchemeItems('reservationConfig', scheme)
  const { user } = await metadata.get(['user'])
  const hours = readHours(config ?? scheme.defaultScheme?.reservationConfig?.[0])
  return proposeBooking(customer, user ?? [], hours, getNow())
}
