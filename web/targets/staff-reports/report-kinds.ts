import { dayStart, formatTime, periodOf, type Period, type Time } from '@/core/format/dates'
import type { ReportKind, UserReport } from '@/core/records/report'

export const reportKinds = ['DAY', 'WEEK', 'MONTH'] as const satisfies ReportKind[]
export const kindNames: Record<ReportKind, string> = { DAY: '日报', WEEK: '周报', MONTH: '月报' }
const units = { DAY: 'day', WEEK: 'week', MONTH: 'month' } as const

/** Returns the period that a report covers, such as the whole week for a weekly report. */
export const coveredPeriod = (kind: ReportKind, time: Time): Period => periodOf(units[kind], time)

/** Returns the period as it is stored with a report. In weekly reports it ends at the start of Sunday. */
export function storedPeriod(kind: ReportKind, time: Time): Pick<UserReport, 'reportDateStart' | 'reportDateEnd'> {
  const { start, end } = coveredPeriod(kind, time)
  return { reportDateStart: start, reportDateEnd: kind === 'WEEK' ? dayStart(end) : end }
}

/** Formats the period of a report, such as "12月24日", "12月21日 ~ 12月27日" or "12月". */
export function periodText({ type, reportDateStart, reportDateEnd }: Pick<UserReport, 'type' | 'reportDateStart' | 'reportDateEnd'>) {
  if (type === 'MONTH') return formatTime(reportDateStart, 'MM月')
  const days = type === 'WEEK' ? [reportDateStart, reportDateEnd] : [reportDateStart]
  return days.map(day => formatTime(day, 'MM月DD日')).join(' ~ ')
}
