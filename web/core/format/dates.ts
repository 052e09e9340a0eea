import { dayjs, type Dayjs } from './salon-time'
import type { EpochMs } from '../wire'

/** A time in any format: epoch milliseconds, a date object, or text such as "2026/03/09 10:30". */
export type Time = EpochMs | string | Date | Dayjs

type MaybeTime = Time | null | undefined

export type Unit = 'day' | 'week' | 'month' | 'year'

/** A period. `start` is its first millisecond and `end` its last. */
export interface Period {
  start: EpochMs
  end: EpochMs
}

/**
 * Length of a day with 24 hours, in milliseconds. To get the next calendar day, use `dayjs` instead, because some days have 23 or 25 hours.
 */
export const dayLength = 86_400_000

/** Matches epoch milliseconds as text. Shorter numbers are dates: "20260309". */
const epochText = /^(-\d+|\d{9,})$/

/** Converts a time to a `Dayjs` object. Returns `undefined` if the time is missing, invalid or 0. */
export function readTime(value: MaybeTime): Dayjs | undefined {
  if (!value) return undefined
  const time = dayjs(typeof value === 'string' && epochText.test(value) ? Number(value) : value)
  return time.isValid() ? time : undefined
}

export const formatTime = (value: MaybeTime, pattern = 'YYYY-MM-DD', missing = '--') => readTime(value)?.format(pattern) ?? missing

/**
 * Returns the first and last millisecond of the day, week, month or year that contains a time. `shift` moves it: `periodOf('month', now,
 * -1)` is the previous month. Weeks start on Monday. If the time is missing, `start` and `end` are `NaN`.
 */
export function periodOf(unit: Unit, time: MaybeTime, shift = 0): Period {
  const day = (time === 0 ? dayjs(0) : (readTime(time) ?? dayjs(NaN))).startOf('day')
  const first = unit === 'week' ? day.subtract((day.day() + 6) % 7, 'day') : day.startOf(unit)
  const start = first.add(shift, unit)
  return { start: start.valueOf(), end: start.add(1, unit).valueOf() - 1 }
}

/** Returns the first millisecond of the day, or `NaN` if the time is missing. */
export const dayStart = (time: MaybeTime) => periodOf('day', time).start
/** Returns the last millisecond of the day, or `NaN` if the time is missing. */
export const dayEnd = (time: MaybeTime) => periodOf('day', time).end

/**
 * Returns the number of days since a time: 1 for yesterday, -1 for tomorrow, `NaN` if the time is missing. Rounded, because a day can have
 * 23 or 25 hours.
 */
export const daysAgo = (time: MaybeTime, now: Time) => Math.round((dayStart(now) - dayStart(time)) / dayLength)

export const comingDay = (time: MaybeTime, now: Time): string | undefined => ['今天', '明天', '后天'][-daysAgo(time, now)]

export const weekdayOf = (time: MaybeTime) => {
  const day = readTime(time)
  return day ? `周${'日一二三四五六'[day.day()]}` : '--'
}

/** Formats a day: "明天（周六）", "05-11（周一）". Returns "--" if the time is missing. */
export const dayLabel = (time: MaybeTime, now: Time) =>
  readTime(time) ? `${comingDay(time, now) ?? formatTime(time, 'MM-DD')}（${weekdayOf(time)}）` : '--'
