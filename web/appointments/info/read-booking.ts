import { getBillDetail } from '@/core/calls/bills'
import { getCustomerDetail } from '@/core/calls/customers'
import type { Reservation } from '@/core/records/reservation'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { readStatusColors, type StatusColors } from '@/salon/booking/status'
import { readPlace } from '../booking/read-place'
import { readLatest } from '../latest'
import { canChangeBooking } from './change-permission'

const orNothing = () => undefined

const noBill = 'BILL_NO_EXISTS'
const hasBill = (id: Id) =>
  getBillDetail({ id, type: 'RESERVATION' }).then(({ content }) => !!content, ({ code }) => code !== noBill)

/**
 * A booking with its customer, its shop, and whether it has a bill to look at. Only the booking itself has to be there; when
 * the page before has shown it, nothing waits for it.
 */
export async function readBooking(known: Partial<Reservation> & { id: Id }, colors?: StatusColors) {
  const latest = readLatest(known.id)
  const shown = known.shopId && known.startTime ? (known as Reservation) : await latest
  if (!shown) throw { message: '没有找到该预约' }
  const { id, shopId, customerId, status } = shown
  const asked = customerId ? getCustomerDetail({ id: customerId }).then(reply => contentOf(reply) ?? undefined).catch(orNothing) : undefined
  const [booking = shown, customer, place, isBilled, colorOf] = await Promise.all([
    latest,
    asked,
    readPlace({ shopId, customer: asked, booked: shown.property ?? [] }),
    status === 'SETTLED' && hasBill(id),
    colors ?? readStatusColors(shopId),
  ])
  const { user } = await metadata.get(['user'])
  return {
    booking,
    customer,
    place: { ...place, customerId, changed: id },
    hasBill: isBilled,
    color: colorOf[booking.status],
    readOnly: !canChangeBooking(booking, metadata.getMuser(), user),
  }
}
