import { dayjs } from '@/core/format/salon-time'
import { comingDay, daysAgo, formatTime, readTime, type Time } from '@/core/format/dates'
import { twoDigits } from '@/core/format/values'
import type { EpochMs } from '@/core/wire'

export interface Span {
  start: EpochMs
  end: EpochMs
}

export const minute = 60_000

/** Spans that follow each other directly don't overlap. */
export const overlap = (one: Span, other: Span) => one.start < other.end && other.start < one.end

/**
 * Returns the minutes since midnight for a text such as "10:30", or for a time on any day. The end of a day is 1440 as the text "24:00",
 * but 0 as a timestamp. An invalid time counts as the timestamp 0, which is 08:00 in the salons.
 */
export function toMinutes(time: Time): number {
  if (typeof time === 'string' && /^\d{1,2}:\d{2}/.test(time)) {
    const [hours, minutes] = time.split(':').map(Number)
    return hours! * 60 + minutes!
  }
  const moment = readTime(time) ?? dayjs(0)
  return moment.hour() * 60 + moment.minute()
}

export const timeAt = (day: Time, minutes: number): EpochMs => dayjs(day).startOf('day').add(minutes, 'minute').valueOf()

/** Formats minutes since midnight, such as 545 to "09:05". */
export const formatMinutes = (minutes: number) => `${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`

/** Returns "今天", "明天", "后天" or "昨天", or else the date in the given format. */
export const formatRelativeDay = (day: Time, now: Time, pattern?: string) =>
  comingDay(day, now) ?? (daysAgo(day, now) === 1 ? '昨天' : formatTime(day, pattern))
