import type { EpochMs } from '@/core/wire'
import { midnight, twoDigits } from './time'

/** A period from `from` up to, but not including, `until`. */
export interface Period {
  from: EpochMs
  until: EpochMs
}

export const getDay = (time: EpochMs): Period => ({ from: midnight(time), until: midnight(time, 1) })

export function getMonth(time: EpochMs, months = 0): Period {
  const date = new Date(time)
  const startOf = (place: number) => new Date(date.getFullYear(), date.getMonth() + place).getTime()
  return { from: startOf(months), until: startOf(months + 1) }
}

/** Returns the month of a time, such as "2026-12". */
export const formatMonth = (time: EpochMs) => `${new Date(time).getFullYear()}-${twoDigits(new Date(time).getMonth() + 1)}`
/** Returns the day of a time, such as "2026-12-24". */
export const formatDay = (time: EpochMs) => `${formatMonth(time)}-${twoDigits(new Date(time).getDate())}`
