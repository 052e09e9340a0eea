import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Hundredths, Id, ImagePath, YesNo } from '../wire'
import type { KpiCode } from './kpi'
import type { LogItem } from './service-log'
import { namedRecord, type NamedRecord } from './named'
import type { PositionNo } from './staff'

export type ReportKind = 'DAY' | 'WEEK' | 'MONTH'

export interface ReportItem extends Omit<LogItem, 'type' | 'value'> {
  type: LogItem['type'] | 'kpi'
  /** Set if the answer is a KPI figure, which the app fills in. `codeType` is its period if that isn't the report's. */
  code?: KpiCode
  codeType?: ReportKind
  /** The answer. Lists are JSON text, figures can be the number 0, and `null` means that no option was chosen. */
  value?: string | number | null
  /** The options of a question with checkboxes. `photoArr` is the answer to a question with pictures. */
  values?: { name: string; selected: boolean }[]
  photoArr?: string[]
}

export interface ReportTemplate {
  type: ReportKind
  title: string
  content: ReportItem[]
}

export interface ReportAnnotation {
  id: Id
  content?: string
  imgs?: ImagePath[]
  createUser: NamedRecord
  createTs: EpochMs
  avatar?: ImagePath
}
const reportAnnotation = shape<ReportAnnotation>(
  { id: number, createUser: namedRecord, createTs: time }, { content: text, imgs: list(text<string>), avatar: text })

/** An employee's report about a day, week or month. `annotations` is missing in lists of reports. */
export interface UserReport {
  id: Id
  type: ReportKind
  reportDateStart: EpochMs
  /** End of the last day. In weekly reports, it is the start of the last day (Sunday). */
  reportDateEnd: EpochMs
  content: ReportItem[]
  createUser: NamedRecord
  createTs: EpochMs
  /** "SAVE" for a draft, "SUBMIT" after the employee has submitted the report. */
  status?: 'SAVE' | 'SUBMIT' | 'DELETED'
  positionNo?: PositionNo | 'SHOP' | 'MERCHANT'
  departmentNo?: string
  avatar?: ImagePath
  /** The time of submission in lists of reports. Single reports have it in `reportTs`. */
  submitTime?: EpochMs
  reportTs?: EpochMs
  reportUpdTime?: EpochMs
  isRead?: YesNo
  unReadAnnottations?: number
  /** "Y" if the report has annotations. It can't be changed any more then. */
  annotationStatus?: YesNo
  /** Despite its name, "Y" blurs the answers. */
  isVisible?: YesNo
  annotations?: ReportAnnotation[]
}
export const userReport = shape<UserReport>({
  id: number, type: text, reportDateStart: time, reportDateEnd: time, content: list(asSent<ReportItem>), createUser: namedRecord, createTs: time,
}, {
  status: text, positionNo: text, departmentNo: text, avatar: text, submitTime: time, reportTs: time, reportUpdTime: time, isRead: text,
  unReadAnnottations: number, annotationStatus: text, isVisible: text, annotations: list(reportAnnotation),
})

export interface ReportFigure {
  kpiType: KpiCode
  kpiCount: Hundredths
}
export const reportFigure = shape<ReportFigure>({ kpiType: text, kpiCount: number }, {})
