import dayjs, { type Dayjs } from 'dayjs'
import type { EpochMs } from '../wire'

/** A time in records, pickers and forms: epoch milliseconds or a text such as "2026/03/09 10:30". */
export type Time = EpochMs | string | Date | Dayjs

type MaybeTime = Time | null | undefined

export type Unit = 'day' | 'week' | 'month' | 'year'

/** The first and the last millisecond of a range of days. */
export interface Period {
  start: EpochMs
  end: EpochMs
}

/** Reads a time; `undefined` if it is missing or unreadable, and for 0, which stands for "never". */
export function readTime(value: MaybeTime): Dayjs | undefined {
  if (!value) return undefined
  // Milliseconds are text in addresses and in some replies.
  const time = dayjs(typeof value === 'string' && /^\d{12,}$/.test(value) ? Number(value) : value)
  return time.isValid() ? time : undefined
}

/** Formats a time with a pattern such as "MM-DD HH:mm". A missing one is "--", or the given text. */
export const formatTime = (value: MaybeTime, pattern = 'YYYY-MM-DD', missing = '--') =>
  readTime(value)?.format(pattern) ?? missing

/**
 * The day, week, month or year that contains a time, or one `shift` units later: `periodOf('month', now, -1)` is last month.
 * Weeks start on Monday. The period of a missing time is `NaN`, which is in no order with other times.
 */
export function periodOf(unit: Unit, time: MaybeTime, shift = 0): Period {
  const day = (time === 0 ? dayjs(0) : (readTime(time) ?? dayjs(NaN))).startOf('day')
  const first = unit === 'week' ? day.subtract((day.day() + 6) % 7, 'day') : day.startOf(unit)
  const start = first.add(shift, unit)
  return { start: start.valueOf(), end: start.add(1, unit).valueOf() - 1 }
}

export const dayStart = (time: MaybeTime) => periodOf('day', time).start
export const dayEnd = (time: MaybeTime) => periodOf('day', time).end

/** The number of calendar days since a time: 1 is yesterday. Rounded, since days on which the clocks change are longer or shorter. */
export const daysAgo = (time: MaybeTime, now: Time) => Math.round((dayStart(now) - dayStart(time)) / 86_400_000)

/** "今天", "明天", "后天", or `undefined` for other days. */
export const comingDay = (time: MaybeTime, now: Time): string | undefined => ['今天', '明天', '后天'][-daysAgo(time, now)]

/** "周三", "--" */
export const weekdayOf = (time: MaybeTime) => {
  const day = readTime(time)
  return day ? `周${'日一二三四五六'[day.day()]}` : '--'
}

/** "明天（周六）", "05-11（周一）", "--" */
export const dayLabel = (time: MaybeTime, now: Time) =>
  readTime(time) ? `${comingDay(time, now) ?? formatTime(time, 'MM-DD')}（${weekdayOf(time)}）` : '--'
