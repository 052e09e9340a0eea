import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { KpiCode } from './kpi'
import type { LogItem } from './service-log'
import { namedRecord, type NamedRecord } from './named'
import type { PositionNo } from './staff'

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
  /** The options of a `checkbox` with whether each is chosen, and the pictures of an `img`: the same answer as in `value`. */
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
  /** Paths of pictures. */
  imgs?: string[]
  createUser: NamedRecord
  createTs: EpochMs
  /** The author's portrait. */
  avatar?: string
}
const reportAnnotation = shape<ReportAnnotation>(
  { id: number, createUser: namedRecord, createTs: time }, { content: text, imgs: list(text<string>), avatar: text })

/** A report of an employee. Lists contain it without `annotations`. */
export interface UserReport {
  id: Id
  type: ReportKind
  /** A weekly report ends at the start of its Sunday. */
  reportDateStart: EpochMs
  reportDateEnd: EpochMs
  content: ReportItem[]
  createUser: NamedRecord
  createTs: EpochMs
  /** Saved for later, or submitted to the managers. */
  status?: 'SAVE' | 'SUBMIT' | 'DELETED'
  positionNo?: PositionNo | 'SHOP' | 'MERCHANT'
  departmentNo?: string
  avatar?: string
  /** The time of the submission: lists use the first name, single reports the second one. */
  submitTime?: EpochMs
  reportTs?: EpochMs
  reportUpdTime?: EpochMs
  /** "Y" if a colleague has opened the report. */
  isRead?: YesNo
  /** The number of annotations that the writer hasn't read. */
  unReadAnnottations?: number
  /** "Y" if the report has an annotation. It can't be changed any more. */
  annotationStatus?: YesNo
  /** "Y" blurs the items. */
  isVisible?: YesNo
  annotations?: ReportAnnotation[]
}
export const userReport = shape<UserReport>({
  id: number, type: text, reportDateStart: time, reportDateEnd: time, content: list(asSent<ReportItem>), createUser: namedRecord, createTs: time,
}, {
  status: text, positionNo: text, departmentNo: text, avatar: text, submitTime: time, reportTs: time, reportUpdTime: time, isRead: text,
  unReadAnnottations: number, annotationStatus: text, isVisible: text, annotations: list(reportAnnotation),
})

/** A figure for a report, in hundredths; also counts. */
export interface ReportFigure {
  kpiType: KpiCode
  kpiCount: number
}
export const reportFigure = shape<ReportFigure>({ kpiType: text, kpiCount: number }, {})
