import { dayStart, formatTime, periodOf, type Period, type Time } from '@/core/format/dates'
import type { ReportKind, UserReport } from '@/core/records/report'
import { listWeeks } from '@/kit/date-picker/weeks'

export const reportKinds = ['DAY', 'WEEK', 'MONTH'] as const satisfies ReportKind[]
export const kindNames: Record<ReportKind, string> = { DAY: '日报', WEEK: '周报', MONTH: '月报' }
const units = { DAY: 'day', WEEK: 'week', MONTH: 'month' } as const

export const coveredPeriod = (kind: ReportKind, time: Time): Period => periodOf(units[kind], time)

/** Returns the period as it is stored with a report. In weekly reports, the period ends at the start of Sunday. */
export function storedPeriod(kind: ReportKind, time: Time): Required<Pick<UserReport, 'reportDateStart' | 'reportDateEnd'>> {
  const { start, end } = coveredPeriod(kind, time)
  return { reportDateStart: start, reportDateEnd: kind === 'WEEK' ? dayStart(end) : end }
}

const daysText = ({ start, end }: Period) => [start, end].map(day => formatTime(day, 'MM-DD')).join(' ~ ')

/**
 * Formats a week, such as "12月 本周 12-21 ~ 12-27" or "11月 第一周 10-26 ~ 11-01". The month is that of the last day or, for the current week, of
 * the first day.
 */
function weekText({ start, end }: Period, now: Time) {
  const isCurrent = start === periodOf('week', now).start
  const name = isCurrent ? '本周' : listWeeks(end).find(week => week.start === start)?.label
  return [formatTime(isCurrent ? start : end, 'MM月'), name, daysText({ start, end })].filter(Boolean).join(' ')
}

/**
 * Formats the period of a list of reports, such as "12-01 ~ 12-25". If `kind` limits the list to weekly or monthly reports, returns a text
 * such as "12月 本周 12-21 ~ 12-27" or "12月".
 */
export function listPeriodText(period: Period, kind: ReportKind | undefined, now: Time) {
  if (kind === 'WEEK') return weekText(period, now)
  return kind === 'MONTH' ? formatTime(period.start, 'MM月') : daysText(period)
}

export function periodText({ type, reportDateStart, reportDateEnd }: Pick<UserReport, 'type' | 'reportDateStart' | 'reportDateEnd'>) {
  if (type === 'MONTH') return formatTime(reportDateStart, 'MM月')
  const days = type === 'WEEK' ? [reportDateStart, reportDateEnd] : [reportDateStart]
  return days.map(day => formatTime(day, 'MM月DD日')).join(' ~ ')
}
