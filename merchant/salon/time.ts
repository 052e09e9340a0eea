import type { EpochMs } from '@/core/wire'

export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** Midnight of the day that lies so many days from the given one. */
export function midnight(time: EpochMs, days = 0): EpochMs {
  const date = new Date(time)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days).getTime()
}

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** "09:30". */
export const clock = (time: EpochMs) => `${twoDigits(new Date(time).getHours())}:${twoDigits(new Date(time).getMinutes())}`

/** "MM-DD", as birthdays travel. */
export function monthAndDay(time: EpochMs) {
  const date = new Date(time)
  return `${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** "YYYYMMDD", as numbers of bills begin. */
export function dayStamp(time: EpochMs) {
  return `${new Date(time).getFullYear()}${monthAndDay(time).replace('-', '')}`
}
