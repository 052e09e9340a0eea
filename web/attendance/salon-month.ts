import type { Period } from '@/core/format/dates'
import { addMonths, type Month } from '@/core/format/month'
import { dayText, type Day } from '@/kit/date-picker/calendar'
import { startOfSalonDay } from './day-marks/salon-time'

/** Returns the first day of a month, such as "2026/12/01". */
export const firstDay = ({ year, month }: Month): Day => dayText(year, month, 1)

export function monthOfDay(day: Day): Month {
  const [year, month] = day.split('/').map(Number)
  return { year: year!, month: month! }
}

/** Returns the first and last millisecond of a month in the salon's time zone. */
export const salonPeriod = (month: Month): Period => ({
  start: startOfSalonDay(firstDay(month)),
  end: startOfSalonDay(firstDay(addMonths(month, 1))) - 1,
})
