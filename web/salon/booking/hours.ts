import type { Time } from '@/core/format/dates'
import type { ModelData } from '@/core/metadata/models'
import type { EpochMs } from '@/core/wire'
import { at, minuteOf, type Span } from './span'

/** When a shop takes bookings, in minutes of the day. */
export interface BookingHours {
  opens: number
  closes: number
  /** From one line of the board to the next. */
  slot: number
  /** Staff can be booked outside their shifts too, though never on leave. */
  outOfShift: boolean
}

type Config = ModelData<'reservationConfig'>[number]

const timeOr = (time: string | undefined, usual: string) => minuteOf(time?.includes(':') ? time : usual)

export function readHours({ startTime, endTime, reservationTimeMode, enableReservationOutShift }: Config = {}): BookingHours {
  return {
    opens: timeOr(startTime, '09:00'),
    closes: timeOr(endTime, '21:00'),
    slot: Number(reservationTimeMode) || 15,
    outOfShift: enableReservationOutShift === 'Y',
  }
}

export const openSpan = ({ opens, closes }: BookingHours, day: Time): Span => ({ start: at(day, opens), end: at(day, closes) })

/** A time of day moved up to the next line of the board. */
export const upToSlot = (minutes: number, { slot }: BookingHours) => Math.ceil(minutes / slot) * slot

/** The next line that hasn't begun, from the opening time on; nothing once there is no slot left on that day. */
export function nextSlot(hours: BookingHours, now: EpochMs): Span | undefined {
  const start = Math.max(hours.opens, hours.opens + upToSlot(minuteOf(now) + 1 - hours.opens, hours))
  const end = start + hours.slot
  return end <= hours.closes ? { start: at(now, start), end: at(now, end) } : undefined
}

/** A shop's holidays as days, by which they are looked up. */
export const isHoliday = (holidays: readonly EpochMs[], day: Time) => holidays.includes(at(day, 0))
