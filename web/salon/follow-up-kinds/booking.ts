/*
 * Shows a customer's booking on the card of a to-do: its time span, the names in
 * `reservationProperty` and a link to the booking.
 */
import { formatTime } from '@/core/format/dates'
import type { EpochMs, Id } from '@/core/wire'
import type { BookingStatus } from '../booking/status'
import { fact } from './fact'
import type { TodoKind } from './todo-kind'

export interface BookingOfDay {
  status?: BookingStatus
  startTime?: EpochMs
  endTime?: EpochMs
  reservationId?: Id
  reservationProperty?: { name?: string }[]
}

export const bookingTodo: TodoKind<BookingOfDay> = {
  title: '顾客当天有预约',
  // Both times must be set, or the card shows "--". The end has no date: "2026-06-10 14:00 -
  // 15:30".
  facts: (_, { startTime, endTime }) => [
    fact('时间', startTime && endTime ? `${formatTime(startTime, 'YYYY-MM-DD HH:mm')} - ${formatTime(endTime, 'HH:mm')}` : '--'),
  ],
  summarize: (_, { reservationProperty = [] }) => reservationProperty.map(({ name }) => name).join('、'),
  links: (_, { reservationId: id }) => [{ opens: 'booking', text: '查看预约详情', id, isHiddenWhenReadOnly: true }],
}
