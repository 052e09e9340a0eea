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

/** Returns the minutes since midnight. `usual` replaces a time that is missing or invalid. */
const parseTime = (time: string | undefined, usual: string) => toMinutes(time && /^\d{1,2}:\d{2}/.test(time) ? time : usual)

/** Reads the booking hours from a shop's configuration. By default, they are 09:00 to 21:00 with slots of 15 minutes. */
export function readHours({ startTime, endTime, reservationTimeMode, enableReservationOutShift }: Config = {}): BookingHours {
  return {
    opens: parseTime(startTime, '09:00'),
    closes: parseTime(endTime, '21:00'),
    slot: Number(reservationTimeMode) || 15,
    outOfShift: enableReservationOutShift === 'Y',
  }
}

/** Returns opening and closing time on a day as timestamps. */
export const getOpeningSpan = ({ opens, closes }: BookingHours, day: Time): Span => ({
  start: timeAt(day, opens),
  end: timeAt(day, closes),
})

/** Rounds minutes up to the next multiple of the slot's length. */
export const roundUpToSlot = (minutes: number, { slot }: BookingHours) => Math.ceil(minutes / slot) * slot

/** Whether the whole shop is closed on this day. */
export const isHoliday = (holidays: readonly EpochMs[], day: Time) => holidays.some(each => timeAt(each, 0) === timeAt(day, 0))
