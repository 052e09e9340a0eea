import type { StaffCall } from '../api'
import type { Backend } from '../backend'
import { notifyStaff } from '../notifications/notify-staff'
import type { Booking } from '../salon/records'
import { clock, monthAndDay } from '../salon/time'

const timeOf = ({ startTime }: Booking) => `${monthAndDay(startTime)} ${clock(startTime)}`

const texts = {
  CREATE: (name: string, booking: Booking) => `${name}预约了${timeOf(booking)}到店`,
  UPDATE: (name: string, booking: Booking) => `${name}的预约已改为${timeOf(booking)}`,
  CANCEL: (name: string, booking: Booking) => `${name}在${timeOf(booking)}的预约已取消`,
}

/**
 * Notifies a booking's employee of a change, and the previous employee (in `before`) if the booking was moved to another. The user who made
 * the change gets no notification, and nobody is notified of blocked times. Also reloads the bookings on the screens of the shop.
 */
export function announceBooking(
  backend: Backend,
  { salon, me, announceChange }: Pick<StaffCall, 'salon' | 'me' | 'announceChange'>,
  change: keyof typeof texts,
  booking: Booking,
  before = booking,
) {
  const { id: reservationId, shopId, customerId } = booking
  const customer = salon.customers.get(customerId!)
  const notifyColleague = (userId: Booking['userId'], text: (name: string) => string) => {
    if (!userId || userId === me.id || !customer) return
    const ext = { type: `RESERVATION_${change}`, reservationId, shopId }
    notifyStaff(backend, salon, userId, { title: '预约', module: 'RESERVATION', text: text(customer.name), ext })
  }
  if (booking.userId === before.userId) notifyColleague(booking.userId, name => texts[change](name, booking))
  else {
    const next = booking.userName ? `转给${booking.userName}` : '改为不指定员工'
    notifyColleague(before.userId, name => `${name}在${timeOf(before)}的预约已${next}`)
    notifyColleague(booking.userId, name => `${name}的预约已转给您，${timeOf(booking)}到店`)
  }
  announceChange('RESERVATION', [shopId, customer?.shopId ?? shopId], reservationId)
}
