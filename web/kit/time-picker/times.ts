import type { Time } from '@/core/format/dates'
import { dayjs } from '@/core/format/salon-time'
import { twoDigits } from '@/core/format/values'

export interface TimeOfDay {
  hour: number
  minute: number
  second?: number
  isNextDay?: boolean
}

/** Parses "9:30", "09:30:00", or "3:50_1" for 3:50 on the next day. Missing or invalid parts are 0, so that an empty text is midnight. */
export function parseTimeOfDay(text = ''): TimeOfDay {
  const [time = '', day] = text.split('_')
  const [hour = 0, minute = 0, second = 0] = time.split(':').map(part => Number(part) || 0)
  return { hour, minute, second, isNextDay: day === '1' }
}

export const formatTimeOfDay = ({ hour, minute, second = 0 }: TimeOfDay, withSeconds = false) =>
  [hour, minute, ...(withSeconds ? [second] : [])].map(twoDigits).join(':')

export interface OfferedHour {
  hour: number
  minutes: number[]
}

interface Rules {
  hours: readonly number[]
  /** Minutes between two choices. */
  step: number
  /** The first time that can be chosen, in minutes since midnight. */
  first?: number
  last?: number
  /** A time that is always offered if its hour is in `hours`, so that opening the picker doesn't change it. */
  kept?: TimeOfDay
}

/**
 * Returns those of the `hours` that have times to choose from, each with its minutes. The minutes are multiples of `step`: if `step` is 30
 * and `first` is 09:10, the first time is 09:30.
 */
export function offerTimes({ hours, step, first = 0, last = 1439, kept }: Rules): OfferedHour[] {
  const steps = Array.from({ length: Math.ceil(60 / step) }, (_, place) => place * step)
  return hours
    .map(hour => {
      const open = steps.filter(minute => hour * 60 + minute >= first && hour * 60 + minute <= last)
      const minutes = kept?.hour === hour ? [...new Set([...open, kept.minute])].sort((a, b) => a - b) : open
      return { hour, minutes }
    })
    .filter(({ minutes }) => minutes.length)
}

/** Returns a time in minutes since midnight. For a time on the next day, since that day's midnight. */
export const minutesOf = ({ hour, minute }: TimeOfDay) => hour * 60 + minute

export const getTimesBetween = (offered: readonly OfferedHour[], after: number, before = Infinity) =>
  offered
    .map(({ hour, minutes }) => ({ hour, minutes: minutes.filter(minute => hour * 60 + minute > after && hour * 60 + minute < before) }))
    .filter(({ minutes }) => minutes.length)

/** Returns the last offered time in minutes since midnight, or 0 if there is none. */
export function getLastTime(offered: readonly OfferedHour[]) {
  const last = offered.at(-1)
  return last ? last.hour * 60 + last.minutes.at(-1)! : 0
}

/**
 * Returns the first and last time that can be chosen, in minutes since midnight: the opening hours of a shop (by default the whole day) or,
 * if `now` is given, the rest of them. `last` is `undefined` if the shop is open until midnight. If the shop has already closed at `now`,
 * `first` is later than `last`.
 */
export function getOpeningRange({ start, end }: { start?: string; end?: string } = {}, now?: Time) {
  const opens = start ? minutesOf(parseTimeOfDay(start)) : 0
  const closes = end ? minutesOf(parseTimeOfDay(end)) : 0
  const next = now ? dayjs(now).hour() * 60 + dayjs(now).minute() + 1 : 0
  // A closing time at or after midnight means the end of the day.
  return { first: Math.max(opens, next), last: closes > opens ? closes : undefined }
}
