import type { Time } from '@/core/format/dates'
import type { ModelData } from '@/core/metadata/models'
import type { EpochMs } from '@/core/wire'
import { at, minuteOf, type Span } from './span'

/** The booking hours of a shop, in minutes since midnight. */
export interface BookingHours {
  opens: number
  closes: number
  /** Length of a slot on the board, in minutes. */
  slot: number
  /** Whether employees can be booked outside their shifts. On leave they never can. */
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

/** Rounds a time of day up to the next slot. */
export const upToSlot = (minutes: number, { slot }: BookingHours) => Math.ceil(minutes / slot) * slot

/** Returns the next free slot from now on, or `undefined` if the shop closes before. */
export function nextSlot(hours: BookingHours, now: EpochMs): Span | undefined {
  const start = Math.max(hours.opens, hours.opens + upToSlot(minuteOf(now) + 1 - hours.opens, hours))
  const end = start + hours.slot
  return end <= hours.closes ? { start: at(now, start), end: at(now, end) } : undefined
}

export const isHoliday = (holidays: readonly EpochMs[], day: Time) => holidays.some(each => at(each, 0) === at(day, 0))
