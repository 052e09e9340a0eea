import dayjs from 'dayjs'
import { comingDay, daysAgo, formatTime, readTime, type Time } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

export interface Span {
  start: EpochMs
  end: EpochMs
}

export const minute = 60_000

/** Spans that only touch each other don't overlap. */
export const overlap = (one: Span, other: Span) => one.start < other.end && other.start < one.end

/** Minutes since midnight, of "10:30" or of a time on its own day. */
export function minuteOf(time: Time): number {
  if (typeof time === 'string' && /^\d{1,2}:\d{2}/.test(time)) {
    const [hours, minutes] = time.split(':').map(Number)
    return hours! * 60 + minutes!
  }
  const moment = readTime(time) ?? dayjs(0)
  return moment.hour() * 60 + moment.minute()
}

/** The time at a number of minutes after midnight. */
export const at = (day: Time, minutes: number): EpochMs => dayjs(day).startOf('day').add(minutes, 'minute').valueOf()

const two = (value: number) => String(value).padStart(2, '0')
/** "09:05" */
export const timeText = (minutes: number) => `${two(Math.floor(minutes / 60))}:${two(minutes % 60)}`

/** "今天", "明天", "后天", "昨天" or the date */
export const dayText = (day: Time, now: Time, pattern?: string) =>
  comingDay(day, now) ?? (daysAgo(day, now) === 1 ? '昨天' : formatTime(day, pattern))
