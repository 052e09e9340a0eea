import type { ReservationSummary } from '../records/audit'
import type {
  Reservation, ReservationChange, ReservationCreation, ReservationPanel, RoomState,
} from '../records/reservation'
import { read, write } from '../request/calls'
import type { EpochMs, Id } from '../wire'
import { withWholeDays, type AuditQuery, type DateRange } from './convert'

export interface ReservationQuery extends DateRange {
  shopId?: Id | string | false
  userId?: Id
  /** Staff numbers, joined with commas. */
  userNos?: string
  /** A manager looks at somebody's work. */
  serviceType?: 'workAudit'
  channel?: string
  status?: string
  pageNum?: number
  pageSize?: number
}

/** Cancelled ones too. */
export const getReservationList = read<ReservationQuery, Reservation[]>('GET /reservation/{merchantId}/reservation', {
  sends: withWholeDays,
})
/** Answers with a list of one. */
export const getReservation = read<{ id: Id }, Reservation[]>('GET /reservation/{merchantId}/reservation/:id')
/** Answers with its id. */
export const addReservation = write<ReservationCreation, Id>('POST /reservation/{merchantId}/reservation', { changes: 'booking' })
export const updateReservation = write<ReservationChange, unknown>('PUT /reservation/{merchantId}/reservation/:id', { changes: 'booking' })
/** `statusList` holds several of a reservation's `status`, joined with commas. */
export const getReservationCount = read<
  { shopId?: Id; startTime?: EpochMs; endTime?: EpochMs; statusList?: string; userNos?: string; userId?: Id },
  number
>('GET /reservation/{merchantId}/reservation_num')
export const getReservationSummary = read<AuditQuery, ReservationSummary>('GET /reservation/{merchantId}/reservation_summary', {
  sends: withWholeDays,
})
export const getReservationPanel = read<{ shopId: Id }, ReservationPanel[]>('GET /reservation/{merchantId}/reservation_panel', {
  sends: ({ shopId }) => ({ shopId }),
})
export const getRoomStates = read<{ shopId: Id; startTs: EpochMs; endTs: EpochMs }, { roomStates?: RoomState[] | null }>(
  'GET /cashier/{merchantId}/room_state',
)
