import type { StaffCall } from '../api'
import type { Backend } from '../backend'
import type { Reservation } from '../salon/records'
import { clock, monthAndDay } from '../salon/time'

const texts = {
  CREATE: (name: string, when: string) => `${name}预约了${when}到店`,
  UPDATE: (name: string, when: string) => `${name}的预约已改为${when}`,
  CANCEL: (name: string, when: string) => `${name}取消了${when}的预约`,
}

/** Writes to whoever works with the customer, unless she did it herself, and lets the others' screens know. */
export function tellOfBooking(
  { salon, me }: Pick<StaffCall, 'salon' | 'me'>,
  { sockets }: Backend,
  what: keyof typeof texts,
  booking: Reservation,
  before = booking,
) {
  const { id: reservationId, shopId, customerId, startTime } = booking
  const customer = salon.customers.get(customerId!)
  const concerned = new Set([before.userId, booking.userId])
  concerned.delete(me.id)
  for (const userId of concerned) {
    if (!userId || !customer) continue
    const content = texts[what](customer.name, `${monthAndDay(startTime)} ${clock(startTime)}`)
    salon.messages.add({
      userId, shopId, module: 'RESERVATION', content: JSON.stringify({ content }), isRead: 'N', status: 'NORMAL', sendTime: Date.now(),
      ext: { type: `RESERVATION_${what}`, reservationId, shopId },
    })
  }
  const event = { status: 'SUCCESS', shopId, ext: { optType: 'RESERVATION', id: reservationId, createUser: { id: me.id } } }
  // Head office belongs to no shop, and looks at all of them.
  for (const to of [shopId, undefined]) sockets.pushEvent({ merchantId: salon.id, shopId: to }, event)
}
