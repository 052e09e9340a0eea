import { getBillDetail } from '@/core/calls/bills'
import { getCustomerDetail } from '@/core/calls/customers'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import type { Booking } from '@/core/records/booking'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { readStatusColors, type StatusColors } from '@/salon/booking/status'
import { readPlace } from '../booking/read-place'
import { canChangeBooking } from './change-permission'

const noBill = 'BILL_NO_EXISTS'
const hasBill = (id: Id) =>
  getBillDetail({ id, type: 'RESERVATION' }).then(({ content }) => !!content, ({ code }) => code !== noBill)

/**
 * Loads a booking with its customer and shop, and whether it has a bill to show. If shop and customer are known already, all of it
 * loads at once. The booking itself is the only part that has to arrive.
 */
export async function readBooking(known: ParamsOf<'appointmentInfo'>['appoint'], latest: Promise<Booking>, colors?: StatusColors) {
  const { id } = known
  const { shopId, customerId } = known.shopId ? { ...known, shopId: known.shopId } : await latest
  const asked = customerId ? getCustomerDetail({ id: customerId }).then(reply => contentOf(reply) ?? undefined).catch(() => undefined) : undefined
  const [booking, customer, place, isBilled, statusColors] = await Promise.all([
    latest,
    asked,
    readPlace({ shopId, customer: asked, booked: latest.then(({ property }) => property ?? []) }),
    latest.then(({ status }) => status === 'SETTLED' && hasBill(id)),
    colors ?? readStatusColors(shopId),
  ])
  const { user } = await metadata.get(['user'])
  return {
    customer,
    place: { ...place, customerId, changed: id },
    hasBill: isBilled,
    colors: statusColors,
    readOnly: !canChangeBooking(booking, metadata.getMuser(), user),
  }
}
