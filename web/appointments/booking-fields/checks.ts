import type { EpochMs } from '@/core/wire'
import { getOpeningSpan, isHoliday, type BookingHours } from '@/salon/booking/hours'
import { formatMinutes, type Span } from '@/salon/booking/span'

/** Returns why a time can't be booked: "time" means in the past or after closing time, "order" that it doesn't end after its start. */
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
