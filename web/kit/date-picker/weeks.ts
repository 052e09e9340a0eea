import { dayjs } from '@/core/format/salon-time'
import { formatTime, periodOf, type Period, type Time } from '@/core/format/dates'

export interface Week extends Period {
  /** Name of the week within its month, such as "第一周". */
  label: string
}

/**
 * Returns the weeks of a month, Monday to Sunday. A week that ends in the next month is only listed there. February is an
 * intended exception: a week that begins on the 23rd or 24th and ends in March is listed in both months.
 */
export function listWeeks(month: Time): Week[] {
  const { start: first, end: last } = periodOf('month', month)
  const weeks: Period[] = []
  for (let week = periodOf('week', first); week.start <= last; week = periodOf('week', week.start, 1)) {
    if (!(week.start > first && week.end > last && dayjs(week.start).date() > 24)) weeks.push(week)
  }
  return weeks.map((week, index) => ({ ...week, label: `第${'一二三四五'[index]}周` }))
}

export function weekLabel({ start, end }: Period, now: Time) {
  const weeksAway = dayjs(start).diff(periodOf('week', now).start, 'week')
  return { 0: '本周', [-1]: '上周', 1: '下周' }[weeksAway] ?? [start, end].map(time => formatTime(time, 'MM-DD')).join('~')
}
