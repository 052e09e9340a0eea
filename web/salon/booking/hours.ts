import type { Time } from '@/core/format/dates'
import type { ModelData } from '@/core/metadata/models'
import type { EpochMs } from '@/core/wire'
import { timeAt, toMinutes, type Span } from './span'

/** The booking hours of a shop, in minutes since midnight. */
export interface BookingHours {
  opens: number
  closes: number
  /** Length of a slot on the board, in minutes. */
  slot: number
  /** Whether employees can be booked outside their shifts. They can never be booked on leave. */
  outOfShift: boolean
}

type Config = ModelData<'reservationConfig'>[number]

const parseTime = (time: string | undefined, usual: string) => toMinutes(time && /^\d{1,2}:\d{2}/.test(time) ? time : usual)

export function readHours({ startTime, endTime, reservationTimeMode, enableReservationOutShift }: Config = {}): BookingHours {
  return {
    opens: parseTime(startTime, '09:00'),
    closes: parseTime(endTime, '21:00'),
    slot: Number(reservationTimeMode) || 15,
    outOfShift: enableReservationOutShift === 'Y',
  }
}

export const getOpeningSpan = ({ opens, closes }: BookingHours, day: Time): Span => ({
  start: timeAt(day, opens),
  end: timeAt(day, closes),
})

export const roundUpToSlot = (minutes: number, { slot }: BookingHours) => Math.ceil(minutes / slot) * slot

export const isHoliday = (holidays: readonly EpochMs[], day: Time) => holidays.some(each => timeAt(each, 0) === timeAt(day, 0))
