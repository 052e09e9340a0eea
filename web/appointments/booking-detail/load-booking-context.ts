import { getBillDetail } from '@/core/calls/bills'
import { getCustomerDetail } from '@/core/calls/customers'
import { failureText } from '@/core/format/failure-text'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import type { Booking } from '@/core/records/booking'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { loadStatusColors, type StatusColors } from '@/salon/booking/status'
import { loadBookingShop } from '../booking-fields/load-booking-shop'
import { canChangeBooking } from './change-permission'

const noBill = 'BILL_NO_EXISTS'
/** Returns `false` only if the server says that the booking has no bill. */
const hasBill = (id: Id) =>
  getBillDetail({ id, type: 'RESERVATION' }).then(
    ({ content }) => !!content,
    ({ code }) => code !== noBill,
  )

/**
 * Loads what the page of a booking needs. If only the customer can't be loaded, `customerFailure` contains the error. If `known` contains
 * the shop and the customer, they are loaded at the same time as the booking.
 */
export async function loadBookingContext(known: ParamsOf<'appointmentInfo'>['appoint'], latest: Promise<Booking>, colors?: StatusColors) {
  const { id } = known
  const { shopId, customerId } = known.shopId ? { ...known, shopId: known.shopId } : await latest
  let customerFailure: string | undefined
  const asked = customerId
    ? getCustomerDetail({ id: customerId })
        .then(reply => contentOf(reply) ?? undefined)
        .catch(reason => void (customerFailure = failureText(reason)))
    : undefined
  const [booking, customer, shop, isBilled, statusColors] = await Promise.all([
    latest,
    asked,
    loadBookingShop({ shopId, customer: asked, booked: latest.then(({ property }) => property ?? []) }),
    latest.then(({ status }) => status === 'SETTLED' && hasBill(id)),
    colors ?? loadStatusColors(shopId),
  ])
  const { user } = await metadata.get(['user'])
  return {
    customer: customer ?? undefined,
    customerFailure,
    shop: { ...shop, customerId, changed: id },
    hasBill: isBilled,
    colors: statusColors,
    readOnly: !canChangeBooking(booking, metadata.getMuser(), user),
  }
}
