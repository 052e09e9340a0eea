import type { getBookingCount } from '@/core/calls/figures'
import type { getBooking, getBookings, getBookingPanel, getRoomStates } from '@/core/calls/bookings'
import { readTexts } from '@/core/json'
import type { Booking as BookingReply } from '@/core/records/booking'
import { parseIds, type Routes, type StaffCall } from '../api'
import { bookingColors } from '../config/models'
import { found, ok, page } from '../replies'
import { listBedUses } from './availability'
import type { Booking } from '../salon/records'
import { listOf } from '../scope'
import { refuseUnless, seesShop, workFilter } from '../sign-in/roles'
import { findBookings, hasCome } from '../service-logs/work-audit'
import { bookingFilter } from './booking-permissions'

function isInPeriod({ startTime }: Booking, { startTime: from, endTime: until }: { startTime?: string; endTime?: string }) {
  return startTime >= Number(from ?? 0) && startTime <= Number(until ?? Infinity)
}

/**
 * Whether a booking matches `kind`: a channel such as "APP", or "RESERVATIONSERVICE…" for all bookings whose customer came. Without `kind`,
 * every booking matches.
 */
function isOfKind(booking: Booking, kind?: string) {
  if (kind?.startsWith('RESERVATIONSERVICE')) return hasCome(booking)
  return !kind || booking.channel === kind
}

function toBookingReply({ salon }: Pick<StaffCall, 'salon'>, booking: Booking): BookingReply {
  const customer = salon.customers.get(booking.customerId!)
  return customer ? { ...booking, customer } : booking
}

export const bookingRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getBookings>('GET /reservation/{merchantId}/reservation', call => {
    const { salon, me, query } = call
    const { serviceType, status, channel, userNos } = query
    if (serviceType === 'workAudit') {
      const audited = findBookings(call, { ...query, userIds: query.userId })
        .filter(each => isOfKind(each, channel))
        .sort((one, other) => other.startTime - one.startTime)
      const { content, count } = page(audited, query)
      return ok(
        content.map(each => toBookingReply(call, each)),
        { count },
      )
    }
    const [isVisible, isOfShop, userIds] = [bookingFilter(call), workFilter(me, query.shopId, []), parseIds(query.userId)]
    const [statuses, nos] = [listOf(status), listOf(userNos)]
    const found = salon.reservations
      .where(
        each =>
          isInPeriod(each, query)
          && isOfShop(each)
          && isVisible(each)
          && isOfKind(each, channel)
          && (!statuses.length || statuses.includes(each.status))
          && (!each.userId || ((!nos.length || nos.includes(each.userNo!)) && (!userIds.length || userIds.includes(each.userId)))),
      )
      .sort((one, other) => one.startTime - other.startTime)
    const { content, count } = page(found, query)
    return ok(
      content.map(each => toBookingReply(call, each)),
      { count },
    )
  })

  forStaff<typeof getBooking>('GET /reservation/{merchantId}/reservation/:id', call => {
    const booking = found(call.salon.reservations.get(call.id))
    if (!bookingFilter(call)(booking)) return ok([])
    const reply = toBookingReply(call, booking)
    // Adds the customer's remark even if the customer belongs to a colleague, because the employee who treats the customer has to know
    // of an allergy. `serialize` removes the customer's own fields, but keeps this one because it is a copy.
    if (reply.customer && booking.userId === call.me.id) {
      reply.customer = { ...reply.customer, remark: [...readTexts(reply.customer.remark)] }
    }
    return ok([{ ...reply, initUserName: call.salon.staff.get(booking.userId!)?.name }])
  })

  forStaff<typeof getBookingPanel>('GET /reservation/{merchantId}/reservation_panel', () => ok([{ statusColor: bookingColors }]))

  forStaff<typeof getRoomStates>('GET /cashier/{merchantId}/room_state', ({ salon, me, query }) => {
    const shopId = Number(query.shopId)
    return ok({ roomStates: seesShop(me, shopId) ? listBedUses(salon, shopId, Number(query.startTs), Number(query.endTs)) : [] })
  })

  forStaff<typeof getBookingCount>('GET /reservation/{merchantId}/reservation_num', call => {
    const { salon, me, query } = call
    refuseUnless(me, 'openBookings')
    const [isVisible, isRequested] = [bookingFilter(call), workFilter(me, query.shopId, parseIds(query.userId))]
    const [statuses, nos] = [listOf(query.statusList), listOf(query.userNos)]
    const found = salon.reservations.where(
      each =>
        !!each.customerId
        && isInPeriod(each, query)
        && isRequested(each)
        && isVisible(each)
        && (!statuses.length || statuses.includes(each.status))
        && (!nos.length || nos.includes(each.userNo!)),
    )
    return ok(found.length)
  })
}
