import { getNow } from '@/core/format/clock'
import { dayjs } from '@/core/format/salon-time'

export const daysIn = (month: number, birthType: 'S' | 'L', year = dayjs(getNow()).year()) =>
  birthType === 'L' ? 30 : new Date(year, month, 0).getDate()
