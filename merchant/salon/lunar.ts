import { toLunar } from '@/core/format/lunar'
import type { EpochMs } from '@/core/wire'
import { midnight, twoDigits } from './time'

function lunarDate(time: EpochMs) {
  const date = new Date(time)
  return toLunar(date.getFullYear(), date.getMonth() + 1, date.getDate())!
}

/**
 * Returns the numbers, first days and lengths of `count` lunar months, starting with the month that contains `from`. `isLeap` marks leap
 * months, which have the number of the month before.
 */
export function listLunarMonths(from: EpochMs, count: number) {
  let next = midnight(from, 1 - lunarDate(from).day)
  return Array.from({ length: count }, () => {
    const start = next
    const days = lunarDate(midnight(start, 29)).day === 30 ? 30 : 29
    next = midnight(start, days)
    return { ...lunarDate(start), start, days }
  })
}

/** Returns the lunar date of a day, for example "08-15". Returns an empty text in leap months, in which no birthday is celebrated. */
export function lunarMonthAndDay(time: EpochMs) {
  const { month, day, isLeap } = lunarDate(time)
  return isLeap ? '' : `${twoDigits(month)}-${twoDigits(day)}`
}
