import type { StaffCall } from '../api'
import type { Backend } from '../backend'
import { notifyStaff } from '../notifications/notify-staff'
import type { Booking } from '../salon/records'
import { clock, monthAndDay } from '../salon/time'

const texts = {
  CREATE: (name: string, when: string) => `${name}预约了${when}到店`,
  UPDATE: (name: string, when: string) => `${name}的预约已改为${when}`,
  CANCEL: (name: string, when: string) => `${name}在${when}的预约已取消`,
}

/** Notifies the employees who serve the customer, except the one who made the change, and reloads other users' screens. */
export function announceBooking(
  backend: Backend,
  { salon, me, announceChange }: Pick<StaffCall, 'salon' | 'me' | 'announceChange'>,
  change: keyof typeof texts,
  booking: Booking,
  before = booking,
) {
  const { id: reservationId, shopId, customerId, startTime } = booking
  const customer = salon.customers.get(customerId!)
  const recipients = new Set([before.userId, booking.userId])
  recipients.delete(me.id)
  for (const userId of recipients) {
    if (!userId || !customer) continue
    notifyStaff(backend, salon, userId, {
      title: '预约',
      module: 'RESERVATION',
      text: texts[change](customer.name, `${monthAndDay(startTime)} ${clock(startTime)}`),
      ext: { type: `RESERVATION_${change}`, reservationId, shopId },
    })
  }
  announceChange('RESERVATION', shopId, reservationId)
}
