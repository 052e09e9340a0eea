import {
  reservation, reservationPanel, roomStates, type Reservation, type ReservationChange, type ReservationCreation, type ReservationPanel,
  type RoomStates,
} from '../records/reservation'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { EpochMs, Id } from '../wire'
import { withWholeDays, type DateRange } from './convert'

export interface ReservationQuery extends DateRange {
  shopId?: Id | string | false
  userId?: Id
  /** Staff numbers, joined with commas. */
  userNos?: string
  /** Set if a manager looks at an employee's bookings. */
  serviceType?: 'workAudit'
  channel?: string
  status?: string
  pageNum?: number
  pageSize?: number
}

/** Includes cancelled bookings. */
export const getReservationList = read<ReservationQuery, Reservation[]>('GET /reservation/{merchantId}/reservation', {
  arrives: list(reservation),
  sends: withWholeDays,
})
/** Returns a list with one booking. */
export const getReservation = read<{ id: Id }, Reservation[]>('GET /reservation/{merchantId}/reservation/:id', { arrives: list(reservation) })
/** Returns the new booking's id. */
export const addReservation = write<ReservationCreation, Id>('POST /reservation/{merchantId}/reservation', { changes: 'booking' })
export const updateReservation = write<ReservationChange, unknown>('PUT /reservation/{merchantId}/reservation/:id', { changes: 'booking' })
export const getReservationPanel = read<{ shopId: Id }, ReservationPanel[]>('GET /reservation/{merchantId}/reservation_panel', {
  arrives: list(reservationPanel),
  sends: ({ shopId }) => ({ shopId }),
})
export const getRoomStates = read<{ shopId: Id; startTs: EpochMs; endTs: EpochMs }, RoomStates>('GET /cashier/{merchantId}/room_state', {
  arrives: roomStates,
})
