import type { KpiCode } from './kpi'
import type { LogItem } from './service-log'

/** A staff report covers a day, a week or a month. */
export type ReportKind = 'DAY' | 'WEEK' | 'MONTH'

/** One question of a staff report, and its answer. */
export interface ReportItem extends Omit<LogItem, 'type' | 'value'> {
  type: LogItem['type'] | 'kpi'
  /** The KPI whose figure the app fills in, and the period the figure is for if it isn't the report's. */
  code?: KpiCode
  codeType?: ReportKind
  /** A text; lists travel as JSON. A figure may also be the number 0, and a choice of nothing `null`. */
  value?: string | number | null
}

export interface ReportTemplate {
  type: ReportKind
  title: string
  content: ReportItem[]
}
