import type { EpochMs } from '@/core/wire'
import { daysBetween, midnight, twoDigits } from './time'

interface LunarMonth {
  month: number
  isLeap: boolean
  start: EpochMs
  days: number
}

/**
 * Lunar years from 2026 on, one number each. The lowest four bits are the number of the leap month, or 0 if there is none. Bits 4
 * to 15 are set for months with 30 days, with the first month in bit 15. Bit 16 is set if the leap month has 30 days.
 */
const years = [
  0x0a4e0, 0x0d260, 0x0ea65, 0x0d530, 0x05aa0, 0x076a3, 0x096d0, 0x04afb, 0x04ad0, 0x0a4d0, 0x1d0b6, 0x0d250, 0x0d520, 0x0dd45, 0x0b5a0,
]
const firstDay = new Date(2026, 1, 17).getTime()

/**
 * Lunar months from February 2026 to the end of 2040. They aren't calculated with JavaScript's Chinese calendar, because it is
 * wrong by a day in some months.
 */
export const lunarMonths: LunarMonth[] = []
for (const code of years) {
  for (let month = 1; month <= 12; month++) {
    for (const isLeap of month === (code & 15) ? [false, true] : [false]) {
      const { start, days } = lunarMonths.at(-1) ?? { start: firstDay, days: 0 }
      lunarMonths.push({ month, isLeap, start: midnight(start, days), days: 29 + ((code >> (isLeap ? 16 : 16 - month)) & 1) })
    }
  }
}

/** Returns the lunar date of a day, for example "08-15". Empty in leap months, in which no birthday is celebrated. */
export function lunarMonthAndDay(time: EpochMs) {
  const month = lunarMonths.filter(({ start }) => start <= time).at(-1)
  return month && !month.isLeap ? `${twoDigits(month.month)}-${twoDigits(daysBetween(month.start, time) + 1)}` : ''
}
