import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'
import type { KpiCode } from './kpi'
import { logItem, type LogItem } from './service-log'
import { namedRecord } from './named'
import type { ManagerRole, PositionNo } from './staff'

export type ReportKind = 'DAY' | 'WEEK' | 'MONTH'

export interface ReportItem extends RecordOf<typeof reportItem> {}
const reportItem = shape({
  ...logItem.fields,
  type: code<LogItem['type'] | 'kpi'>,
  /**
   * Set if the answer is a KPI figure, which the app fills in. `codeType` is the figure's period, if it differs from that of the report.
   */
  code: optional(code<KpiCode>),
  codeType: optional(code<ReportKind>),
  /** The answer. Lists are JSON text, figures can be the number 0, and `null` means that no option was chosen. */
  value: nullable(asSent<string | number>),
  /** The options of a question with checkboxes. `photoArr` is the answer to a question with pictures. */
  values: optional(asSent<{ name: string; selected: boolean }[]>),
  photoArr: optional(list(text)),
})

export interface ReportTemplate extends RecordOf<typeof reportTemplate> {}
export const reportTemplate = shape({ type: code<ReportKind>, title: text, content: list<ReportItem>(reportItem) })

export interface ReportAnnotation extends RecordOf<typeof reportAnnotation> {}
const reportAnnotation = shape({
  id,
  content: optional(text),
  imgs: optional(list(text)),
  createUser: namedRecord,
  createTs: optional(time),
  avatar: optional(text),
})

/** An employee's report about a day, week or month. `annotations` is missing in lists of reports. */
export interface UserReport extends RecordOf<typeof userReport> {}
export const userReport = shape({
  id,
  type: code<ReportKind>,
  reportDateStart: optional(time),
  /** End of the last day. In weekly reports, it is the start of the last day (Sunday). */
  reportDateEnd: optional(time),
  content: list<ReportItem>(reportItem),
  createUser: namedRecord,
  createTs: optional(time),
  /** "SAVE" for a draft, "SUBMIT" after the employee has submitted the report. */
  status: optional(code<'SAVE' | 'SUBMIT' | 'DELETED'>),
  positionNo: optional(code<PositionNo | 'SHOP' | 'MERCHANT'>),
  departmentNo: optional(text),
  avatar: optional(text),
  /** The time of submission in lists of reports. Single reports have it in `reportTs`. */
  submitTime: optional(time),
  reportTs: optional(time),
  reportUpdTime: optional(time),
  isRead: optional(yesNo),
  unReadAnnottations: optional(number),
  /** "Y" if the report has annotations. Such a report can't be changed any more. */
  annotationStatus: optional(yesNo),
  /** Despite its name, "Y" blurs the answers. */
  isVisible: optional(yesNo),
  annotations: optional(list<ReportAnnotation>(reportAnnotation)),
})

export interface ReportFigure extends RecordOf<typeof reportFigure> {}
export const reportFigure = shape({ kpiType: code<KpiCode>, kpiCount: needed(number) })

const reportStatus = optional(oneOf('SAVE', 'SUBMIT', 'DELETED'))

export interface ReportCreation extends RecordOf<typeof reportCreation> {}
export const reportCreation = shape({
  type: code<ReportKind>,
  reportDateStart: needed(time),
  reportDateEnd: needed(time),
  status: reportStatus,
  content: list<ReportItem>(reportItem),
  positionNo: optional(code<PositionNo | 'SHOP' | 'MERCHANT'>),
  departmentNo: nullable(text),
})

export interface ReportChange extends RecordOf<typeof reportChange> {}
export const reportChange = shape({
  id,
  type: optional(code<ReportKind>),
  reportDateStart: optional(time),
  reportDateEnd: optional(time),
  status: reportStatus,
  content: optional(list<ReportItem>(reportItem)),
  isRead: optional(yesNo),
})

export interface ReportQuery extends RecordOf<typeof reportQuery> {}
export const reportQuery = shape({
  /** The authors of the reports. `null` for all authors whose reports the user can see. */
  userIds: nullable(list(shape({ userId: optional(id), positionNo: optional(code<ManagerRole>) }))),
  type: nullable(code<ReportKind>),
  departmentNo: nullable(text),
  startTime: needed(time),
  endTime: needed(time),
  /** Id of the shop. Only needed by users of head office. */
  shopId: optional(id),
  pageNum: optional(number),
  pageSize: optional(number),
})

export const reportNoteCreation = shape({ reportId: id, content: optional(text), imgs: optional(list(text)) })
export const reportNoteChange = shape({ id, content: optional(text), imgs: optional(list(text)), status: optional(oneOf('DELETED')) })
