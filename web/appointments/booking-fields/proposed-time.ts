import { dayEnd } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import { getOpeningSpan, roundUpToSlot, type BookingHours } from '@/salon/booking/hours'
import { minute, timeAt, toMinutes, type Span } from '@/salon/booking/span'
import { defaultLength } from '../booking-length'

/** Returns the start and end of a new booking that begins at `start` and has the default length. */
const spanFrom = (start: EpochMs, hours: BookingHours): Span => ({ start, end: start + defaultLength(hours) * minute })

/** Returns the next time today for a new booking, or `undefined` if the shop closes before its end. */
export function findNextTime(hours: BookingHours, now: EpochMs): Span | undefined {
  const start = Math.max(hours.opens, hours.opens + roundUpToSlot(toMinutes(now) + 1 - hours.opens, hours))
  return start + defaultLength(hours) <= hours.closes ? spanFrom(timeAt(now, start), hours) : undefined
}

/** Returns the first time for a new booking on the day after `time`. */
export const firstTimeOfNextDay = (hours: BookingHours, time: EpochMs) => spanFrom(getOpeningSpan(hours, dayEnd(time) + 1).start, hours)

/**
 * Returns the proposed time with `isMoved: false`. If it ends after closing time, returns the first time of the next day instead, with the
 * default length and `isMoved: true`.
 */
export function fitProposal({ start, end }: Span, hours: BookingHours): Span & { isMoved: boolean } {
  const { end: closes } = getOpeningSpan(hours, start)
  if (start < closes && end <= closes) return { start, end, isMoved: false }
  return { ...firstTimeOfNextDay(hours, start), isMoved: true }
}

/**
 * Returns the proposed time for a new booking: the next slot today or, after closing time, the first one of tomorrow. If `day` is a future
 * day, returns the same time of that day. The shop can be closed on the returned day.
 */
export function proposeTime(hours: BookingHours, now: EpochMs, day: EpochMs): Span {
  const next = findNextTime(hours, now)
  if (day > now) return spanFrom(timeAt(day, next ? toMinutes(next.start) : hours.opens), hours)
  return next ?? firstTimeOfNextDay(hours, now)
}
