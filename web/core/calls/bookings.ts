import {
  reservation,
  bookingPanel,
  roomStates,
  type Booking,
  type BookingChange,
  type BookingCreation,
  type BookingPanel,
  type RoomStates,
} from '../records/booking'
import { read, write } from '../request/calls'
import { list, shape, time, type Reader } from '../request/shape'
import type { CommaSeparated, EpochMs, Id, Paging } from '../wire'
import { withWholeDays, type DateRange } from './convert'

export interface BookingQuery extends DateRange, Partial<Paging> {
  shopId?: Id | string | false
  userId?: Id
  userNos?: CommaSeparated
  serviceType?: 'workAudit'
  channel?: string
  status?: string
}

/** Loads bookings, including cancelled ones. */
export const getBookings = read<BookingQuery, Booking[]>('GET /reservation/{merchantId}/reservation', {
  returns: list(reservation),
  sends: withWholeDays,
})
/** A single booking can be shown without its times, as "--". Lists leave out such bookings, because the board can't place them. */
const openedBooking = shape({ ...reservation.fields, startTime: time as Reader<EpochMs>, endTime: time as Reader<EpochMs> })
/** Loads one booking. The result is a list with a single element. */
export const getBooking = read<{ id: Id }, Booking[]>('GET /reservation/{merchantId}/reservation/:id', { returns: list(openedBooking) })
export const createBooking = write<BookingCreation, Id>('POST /reservation/{merchantId}/reservation', { changes: 'booking' })
export const updateBooking = write<BookingChange, unknown>('PUT /reservation/{merchantId}/reservation/:id', {
  changes: 'booking',
  isReplacement: true,
})
/** Loads how a shop displays its bookings, such as the colour of each status. */
export const getBookingPanel = read<{ shopId: Id }, BookingPanel[]>('GET /reservation/{merchantId}/reservation_panel', {
  returns: list(bookingPanel),
  sends: ({ shopId }) => ({ shopId }),
})
export const getRoomStates = read<{ shopId: Id; startTs: EpochMs; endTs: EpochMs }, RoomStates>('GET /cashier/{merchantId}/room_state', {
  returns: roomStates,
})
