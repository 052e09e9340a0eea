import type { EpochMs } from '@/core/wire'
import { getOpeningSpan, isHoliday, type BookingHours } from '@/salon/booking/hours'
import { formatMinutes, type Span } from '@/salon/booking/span'

/**
 * Returns why a time can't be booked: "holiday", "time" if it is in the past or ends after closing time, or "order" if it doesn't end after
 * its start. Returns `undefined` if the time can be booked.
 */
export function findTimeFault(span: Span, hours: BookingHours, holidays: readonly EpochMs[], now: EpochMs, hasCome = false) {
  if (isHoliday(holidays, span.start)) return 'holiday'
  if (!hasCome && (span.start < now || span.end > getOpeningSpan(hours, span.start).end)) return 'time'
  if (span.start >= span.end) return 'order'
}

export function describeTimeProblem(span: Span, hours: BookingHours, now: EpochMs) {
  const opening = getOpeningSpan(hours, span.start)
  if (span.start < now) return '时间已过'
  if (span.start < opening.start || span.end > opening.end) return `营业${formatMinutes(hours.opens)}~${formatMinutes(hours.closes)}`
}
