import type { EpochMs } from '@/core/wire'

// Days begin at midnight in Shanghai, whatever the time zone of this machine is.
process.env.TZ = 'Asia/Shanghai'

export const minute = 60_000
export const hour = 60 * minute
export const day = 24 * hour

/** Returns the start of the day that contains `time`, or of the day that is `days` later. */
export function midnight(time: EpochMs, days = 0): EpochMs {
  const date = new Date(time)
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days).getTime()
}

export function timeOfDay(date: EpochMs, text: string): EpochMs {
  const [hours, minutes] = text.split(':').map(Number) as [number, number]
  return midnight(date) + hours * hour + minutes * minute
}

/** Returns the number of calendar days between two times: yesterday evening and this morning are one day apart. */
export const daysBetween = (from: EpochMs, until: EpochMs) => Math.round((midnight(until) - midnight(from)) / day)

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Returns the time of day, such as "09:30". */
export const clock = (time: EpochMs) => `${twoDigits(new Date(time).getHours())}:${twoDigits(new Date(time).getMinutes())}`

/** Returns the date without the year, such as "03-18". */
export function monthAndDay(time: EpochMs) {
  const date = new Date(time)
  return `${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`
}

/** Returns the date in the form in which numbers of bills begin, for example "20260318". */
export function dayStamp(time: EpochMs) {
  return `${new Date(time).getFullYear()}${monthAndDay(time).replace('-', '')}`
}
