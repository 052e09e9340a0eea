import { getNow } from '@/core/format/clock'
import { dayjs } from '@/core/format/salon-time'

/** Lunar months have up to 30 days. */
export const daysIn = (month: number, birthType: 'S' | 'L', year = dayjs(getNow()).year()) =>
  birthType === 'L' ? 30 : new Date(year, month, 0).getDate()
