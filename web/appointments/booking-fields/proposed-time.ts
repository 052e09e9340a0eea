import { dayEnd } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'
import { getOpeningSpan, roundUpToSlot, type BookingHours } from '@/salon/booking/hours'
import { minute, timeAt, toMinutes, type Span } from '@/salon/booking/span'
import { defaultLength } from '../booking-length'

const spanFrom = (start: EpochMs, hours: BookingHours): Span => ({ start, end: start + defaultLength(hours) * minute })

/** Returns the next time today for a new booking, or `undefined` if the booking would end after closing time. */
export function findNextTime(hours: BookingHours, now: EpochMs): Span | undefined {
  const start = Math.max(hours.opens, hours.opens + roundUpToSlot(toMinutes(now) + 1 - hours.opens, hours))
  return start + defaultLength(hours) <= hours.closes ? spanFrom(timeAt(now, start), hours) : undefined
}

export const firstTimeOfNextDay = (hours: BookingHours, time: EpochMs) => spanFrom(getOpeningSpan(hours, dayEnd(time) + 1).start, hours)

/** Returns the proposed time or, if the booking would end after closing time, the first time of the next day. */
export function fitProposal({ start, end }: Span, hours: BookingHours): Span & { isMoved: boolean } {
  const { end: closes } = getOpeningSpan(hours, start)
  if (start < closes && end <= closes) return { start, end, isMoved: false }
  return { ...firstTimeOfNextDay(hours, start), isMoved: true }
}

/**
 * Returns the proposed time for a new booking: the next slot or, if `day` is a future day, the same time of that day. The shop can be
 * closed on the returned day.
 */
export function proposeTime(hours: BookingHours, now: EpochMs, day: EpochMs): Span {
  const next = findNextTime(hours, now)
  if (day > now) return spanFrom(timeAt(day, next ? toMinutes(next.start) : hours.opens), hours)
  return next ?? firstTimeOfNextDay(hours, now)
}
