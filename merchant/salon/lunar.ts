import type { EpochMs } from '@/core/wire'
import { midnight } from './time'

interface LunarMonth {
  month: number
  isLeap: boolean
  start: EpochMs
  days: number
}

/**
 * The lunar years from 2026 on. The lowest hexadecimal digit is the number of the leap month (0 for none). The next twelve bits
 * are set for months with 30 days, the first month being the highest; the bit above them is that of the leap month.
 */
const years = [
  0x0a4e0, 0x0d260, 0x0ea65, 0x0d530, 0x05aa0, 0x076a3, 0x096d0, 0x04afb, 0x04ad0, 0x0a4d0, 0x1d0b6, 0x0d250, 0x0d520,
  0x0dd45, 0x0b5a0,
]
const firstDay = new Date(2026, 1, 17).getTime()

/** The lunar months from February 2026 to the end of 2040. JavaScript's own Chinese calendar is wrong by a day in some months. */
export const lunarMonths: LunarMonth[] = []
for (const code of years) {
  for (let month = 1; month <= 12; month++) {
    for (const isLeap of month === (code & 15) ? [false, true] : [false]) {
      const { start, days } = lunarMonths.at(-1) ?? { start: firstDay, days: 0 }
      lunarMonths.push({ month, isLeap, start: midnight(start, days), days: 29 + ((code >> (isLeap ? 16 : 16 - month)) & 1) })
    }
  }
}
