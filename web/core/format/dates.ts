import dayjs, { type Dayjs } from 'dayjs'
import type { EpochMs } from '../wire'

/** A time as records, pickers and forms hold it: epoch milliseconds or a text such as "2026/03/09 10:30". */
export type Time = EpochMs | string | Date | Dayjs

export type Unit = 'day' | 'week' | 'month' | 'year'

/** The first and the last millisecond of a stretch of days. */
export interface Period {
  start: EpochMs
  end: EpochMs
}

/** The time a value names; nothing for a missing or unreadable one, and for 0, which stands for "never". */
export function readTime(value: Time | null | undefined): Dayjs | undefined {
  if (!value) return undefined
  // Milliseconds become text when they travel in an address.
  const time = dayjs(typeof value === 'string' && /^\d{12,}$/.test(value) ? Number(value) : value)
  return time.isValid() ? time : undefined
}

/** The time in a pattern such as "MM-DD HH:mm"; a missing one shows as "--" unless said otherwise. */
export const formatTime = (value: Time | null | undefined, pattern = 'YYYY-MM-DD', missing = '--') =>
  readTime(value)?.format(pattern) ?? missing

/**
 * The day, week, month or year around a time, or the one so many before or after it: `periodOf('month', now, -1)` is
 * last month. Weeks start on Monday.
 */
export function periodOf(unit: Unit, time: Time, shift = 0): Period {
  const day = dayjs(time).startOf('day')
  const first = unit === 'week' ? day.subtract((day.day() + 6) % 7, 'day') : day.startOf(unit)
  const start = first.add(shift, unit)
  return { start: start.valueOf(), end: start.add(1, unit).valueOf() - 1 }
}

export const dayStart = (time: Time) => periodOf('day', time).start
export const dayEnd = (time: Time) => periodOf('day', time).end

/** How many days ago by the calendar: 1 is yesterday. Rounded, since a day on which the clocks change is longer or shorter. */
export const daysAgo = (time: Time, now: Time) => Math.round((dayStart(now) - dayStart(time)) / 86_400_000)

/** "今天", "明天" or "后天"; other days have no name here. */
export const comingDay = (time: Time, now: Time): string | undefined => ['今天', '明天', '后天'][-daysAgo(time, now)]

/** "周三". */
export const weekdayOf = (time: Time) => `周${'日一二三四五六'[dayjs(time).day()]}`

/** "明天（周六）", "05-11（周一）" */
export const dayLabel = (time: Time, now: Time) => `${comingDay(time, now) ?? formatTime(time, 'MM-DD')}（${weekdayOf(time)}）`
