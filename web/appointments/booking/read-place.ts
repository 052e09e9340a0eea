import { can } from '@/core/metadata/permissions'
import type { CustomerDetail } from '@/core/records/customer'
import type { BookingItem } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { loadHolidays } from '@/salon/attendance/holidays'
import { bookableBenefits } from '@/salon/booking/benefits'
import { staffToBook } from '@/salon/booking/staff'
import { readShopSettings } from '../shop-settings'
import type { BookingPlace } from './use-booking'

interface Wanted {
  shopId: Id
  /** The customer whose courses can be booked. */
  customer?: Promise<Pick<CustomerDetail, 'propertys'> | undefined>
  /** The employees to choose from; by default all who can be booked in the shop. */
  staff?: readonly StaffUser[]
  /** The services that the booking has already. */
  booked?: Promise<readonly BookingItem[]>
}

/** Loads what a shop needs to take a booking. */
export async function readPlace({ shopId, staff, ...wanted }: Wanted): Promise<BookingPlace> {
  const [settings, holidays, me, { user }, customer, booked] = await Promise.all([
    readShopSettings(shopId), loadHolidays(shopId), metadata.getUser(), metadata.get(['user']), wanted.customer, wanted.booked,
  ])
  return {
    shopId,
    settings,
    holidays,
    staff: staffToBook(staff?.length ? staff : user, shopId, me, can('bookForAllStaff')),
    benefits: customer && bookableBenefits(customer.propertys, settings.services, metadata.getTs(), booked),
  }
}
