import dayjs from 'dayjs'
import { periodOf, readTime, type Period, type Time } from './dates'

/** A calendar month; `month` runs from 1 to 12. */
export interface Month {
  year: number
  month: number
}

/** The month a time lies in. */
export function monthOf(time: Time): Month {
  const day = readTime(time) ?? dayjs()
  return { year: day.year(), month: day.month() + 1 }
}

const firstDay = ({ year, month }: Month) => new Date(year, month - 1, 1)

/** The month so many months later, or earlier if `months` is negative. */
export const addMonths = ({ year, month }: Month, months: number) => monthOf(new Date(year, month - 1 + months, 1))

/** The first and the last millisecond of a month. */
export const monthPeriod = (month: Month): Period => periodOf('month', firstDay(month))

/** How many months one month lies after another; negative if it lies before it. */
export const monthsBetween = (from: Month, to: Month) => (to.year - from.year) * 12 + to.month - from.month

export const isSameMonth = (one: Month, other: Month) => monthsBetween(one, other) === 0

/** "2026/05", as pickers and requests write it. */
export const monthText = (month: Month, pattern = 'YYYY/MM') => dayjs(firstDay(month)).format(pattern)

/** "本月", "上月" or "下月" within the current year, otherwise "5月". */
export function monthLabel(month: Month, now: Time = Date.now()) {
  const current = monthOf(now)
  const name = month.year === current.year && ['上月', '本月', '下月'][monthsBetween(current, month) + 1]
  return name || `${month.month}月`
}
