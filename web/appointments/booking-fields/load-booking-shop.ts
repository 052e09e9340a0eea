import { getNow } from '@/core/format/clock'
import { can } from '@/core/metadata/permissions'
import type { CustomerDetail } from '@/core/records/customer'
import type { BookingItem } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { loadHolidayTimes } from '@/salon/booking/holidays'
import { listBookableBenefits } from '@/salon/booking/benefits'
import { listBookableStaff } from '../bookable-staff'
import { loadShopSettings } from '../shop-settings'
import type { BookingShop } from './use-booking'

interface Wanted {
  shopId: Id
  customer?: Promise<Pick<CustomerDetail, 'propertys'> | undefined>
  /** Limits the choice to these employees. If missing or empty, the choice isn't limited. */
  offeredStaff?: readonly StaffUser[]
  booked?: Promise<readonly BookingItem[]>
}

/** Loads what a booking form needs. If the holidays can't be loaded, `holidays` is empty. */
export async function loadBookingShop({ shopId, offeredStaff, ...wanted }: Wanted): Promise<BookingShop> {
  const [settings, holidays, me, { user }, customer, booked] = await Promise.all([
    loadShopSettings(shopId),
    loadHolidayTimes(shopId),
    metadata.getUser(),
    metadata.get(['user']),
    wanted.customer,
    wanted.booked,
  ])
  return {
    shopId,
    settings,
    holidays,
    staff: listBookableStaff(offeredStaff?.length ? offeredStaff : user, shopId, me, can('bookForAllStaff')),
    benefits: customer && listBookableBenefits(customer.propertys, settings.services, getNow(), booked),
  }
}
