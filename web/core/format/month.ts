import { getNow } from './clock'
import { dayjs } from './salon-time'
import { periodOf, readTime, type Period, type Time } from './dates'

/** A calendar month. January is 1. */
export interface Month {
  year: number
  month: number
}

/** Returns the month of a time, or the current month if the time is invalid. */
export function monthOf(time: Time): Month {
  const day = readTime(time) ?? dayjs()
  return { year: day.year(), month: day.month() + 1 }
}

const firstDay = ({ year, month }: Month) => `${year}/${month}/1`

export function addMonths({ year, month }: Month, months: number): Month {
  const index = year * 12 + month - 1 + months
  return { year: Math.floor(index / 12), month: (index % 12) + 1 }
}

export const monthPeriod = (month: Month): Period => periodOf('month', firstDay(month))

export const monthsBetween = (from: Month, to: Month) => (to.year - from.year) * 12 + to.month - from.month

export const isSameMonth = (one: Month, other: Month) => monthsBetween(one, other) === 0

export const monthText = (month: Month, pattern = 'YYYY/MM') => dayjs(firstDay(month)).format(pattern)

/** Returns "上月", "本月" or "下月" within the current year, otherwise only the month without its year, such as "5月". */
export function monthLabel(month: Month, now: Time = getNow()) {
  const current = monthOf(now)
  const name = month.year === current.year && ['上月', '本月', '下月'][monthsBetween(current, month) + 1]
  return name || `${month.month}月`
}
