import { can } from '@/core/metadata/permissions'
import type { CustomerDetail } from '@/core/records/customer'
import type { ReservationItem } from '@/core/records/reservation'
import type { StaffUser } from '@/core/records/staff'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { bookableRights } from '@/salon/booking/rights'
import { staffToBook } from '@/salon/booking/staff'
import { readHolidays } from '../day-book'
import { readShopSettings } from '../shop-settings'
import type { BookingPlace } from './use-booking'

interface Wanted {
  shopId: Id
  /** Whose courses can be booked, perhaps still on her way. */
  customer?: Pick<CustomerDetail, 'propertys'> | Promise<Pick<CustomerDetail, 'propertys'> | undefined>
  /** Whom she may be booked with, where whoever opened the page knows. */
  staff?: readonly StaffUser[]
  /** What is booked already. */
  booked?: readonly ReservationItem[]
}

/** All that a shop has to know to take a booking. */
export async function readPlace({ shopId, staff, booked, ...wanted }: Wanted): Promise<BookingPlace> {
  const [settings, holidays, me, { user }, customer] = await Promise.all([
    readShopSettings(shopId), readHolidays(shopId), metadata.getUser(), metadata.get(['user']), wanted.customer,
  ])
  return {
    shopId,
    settings,
    holidays,
    staff: staffToBook(staff?.length ? staff : user, shopId, me, can('bookForAllStaff')),
    rights: customer && bookableRights(customer.propertys, settings.services, metadata.getTs(), booked),
  }
}
