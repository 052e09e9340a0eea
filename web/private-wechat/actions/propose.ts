import { isBeautician } from '@/core/metadata/roles'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { CustomerDetail } from '@/core/records/customer'
import type { StaffUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { readHours, type BookingHours } from '@/salon/booking/hours'
import { at, minute } from '@/salon/booking/span'

const day = 24 * 60 * minute

/** Tomorrow, when the shop opens, with the beautician who looks after her if she can be booked. */
export function proposeTomorrow({ users, shopId, departmentNo }: CustomerDetail, staff: readonly StaffUser[], hours: BookingHours, now: EpochMs) {
  const hers = (users ?? []).filter(({ positionNo }) => isBeautician(positionNo)).map(({ no }) => no)
  const user = staff.find(each =>
    each.shopId === shopId && each.departmentNo === departmentNo && hers.includes(each.no) && each.isReservation === 'Y')
  const startTime = at(now + day, hours.opens)
  return { startTime, endTime: startTime + hours.slot * minute, shopId, user: (user ?? {}) as Partial<StaffUser> }
}

/** What is proposed for a customer of a chat that one books from it. */
export async function readProposal(customer: CustomerDetail, shopId: Id) {
  const scheme = await metadata.get(['reservationConfig'], { shops: [shopId] })
  const [config] = pickSchemeItems('reservationConfig', scheme)
  const { user } = await metadata.get(['user'])
  const hours = readHours(config ?? scheme.defaultScheme?.reservationConfig?.[0])
  return proposeTomorrow(customer, user ?? [], hours, metadata.getTs())
}
