import { read, write } from '../request/calls'
import type { Id } from '../wire'
import { withWholeDays, type DateRange } from './convert'

export const getReservationList = read<DateRange>('GET /reservation/{merchantId}/reservation', { sends: withWholeDays })
/** Answers with a list of one. */
export const getReservation = read<{ id: Id }, unknown[]>('GET /reservation/{merchantId}/reservation/:id')
export const addReservation = write('POST /reservation/{merchantId}/reservation')
export const updateReservation = write<{ id: Id }>('PUT /reservation/{merchantId}/reservation/:id')
export const getReservationCount = read<object, number>('GET /reservation/{merchantId}/reservation_num')
export const getReservationSummary = read<DateRange>('GET /reservation/{merchantId}/reservation_summary', {
  sends: withWholeDays,
})
export const getReservationPanel = read<{ shopId: Id }>('GET /reservation/{merchantId}/reservation_panel', {
  sends: ({ shopId }) => ({ shopId }),
})
export const getRoomStates = read('GET /cashier/{merchantId}/room_state')
