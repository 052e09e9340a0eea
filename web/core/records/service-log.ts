import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { numberOrText, oneOf } from '../request/body'
import type { EpochMs, Id, ImagePath } from '../wire'
import { visitToLog } from './audit'
import { customer, type Customer, type Stage } from './customer'
import { blankSegment, type BlankSegment } from './profile'
import { namedRecord } from './named'
import type { PositionNo } from './staff'

type LogItemType =
  'radio' | 'checkbox' | 'number' | 'text' | 'date' | 'img' | 'SIGN' | 'RADIO_IMG' | 'CHECKBOX_IMG' | 'EXAMPLE_IMG' | 'TEXT_INPUT'

/** A picture that the employee chooses as an answer, or draws on. */
export interface LogPicture {
  name?: string
  value?: string
  imgSrc?: ImagePath
}

export interface LogItem extends RecordOf<typeof logItem> {}
export const logItem = shape({
  type: code<LogItemType>,
  title: text,
  required: optional(asSent<boolean>),
  options: optional(asSent<string[] | LogPicture[]>),
  tooltip: optional(text),
  /** "many" for a text field with several lines. */
  lineNum: optional(text),
  format: optional(text),
  color: optional(text),
  inputText: optional(list<BlankSegment>(blankSegment)),
  /** The answer. Several answers are a list as JSON text. Empty if the question hasn't been answered. */
  value: optional(text),
})

export interface LogTemplate extends RecordOf<typeof logTemplate> {}
export const logTemplate = shape({
  code: text,
  title: text,
  /** Despite its name, "Y" hides logs with this template from customers. */
  isVisible: yesNo,
  content: list<LogItem>(logItem),
})

/** A service or product of a visit. `code`, `type` or `itemType` is "TRIAL" for a trial and "BONUS" for a gift. */
export interface ServedItem extends RecordOf<typeof servedItem> {}
const servedItem = shape({
  name: text,
  times: optional(number),
  code: optional(text),
  type: optional(text),
  itemType: optional(text),
})

const employee = shape({ ...namedRecord.fields, no: text })

export interface LogAnnotation extends RecordOf<typeof logAnnotation> {}
const logAnnotation = shape({
  id,
  logId: optional(id),
  shopId: optional(id),
  content: optional(text),
  imgs: optional(list(text)),
  status: code<'NORMAL' | 'DELETE'>,
  createUser: namedRecord,
  createTs: optional(time),
})

const logAuthor = shape({
  ...namedRecord.fields,
  shopId: optional(id),
  no: optional(text),
  avatar: optional(text),
  positionNos: optional(list(code<PositionNo>)),
})

/** What an employee wrote about a customer's visit, with the questions that the template had then. */
export interface ServiceLog extends RecordOf<typeof serviceLog> {}
export const serviceLog = shape({
  id,
  logTplCode: text,
  logTplName: text,
  content: list<LogItem>(logItem),
  /** Despite its name, "Y" hides the log from the customer. */
  isVisible: yesNo,
  isTop: yesNo,
  status: code<'NORMAL' | 'DELETED'>,
  customerId: id,
  customerShopId: optional(id),
  userId: optional(id),
  /** Time of the visit. Empty text if the log isn't about a visit. */
  consumeTime: optional(asSent<EpochMs | string>),
  billId: optional(id),
  billNo: optional(text),
  /** Id of the author's entry in the bill's list of employees. */
  billUserId: optional(id),
  createUser: logAuthor,
  createTs: optional(time),
  annotations: nullable(list<LogAnnotation>(logAnnotation)),
  property: nullable(list<ServedItem>(servedItem)),
  customer: optional<Customer>(customer),
  isCrossShop: optional(yesNo),
  /** Time of the visit's bill. `serviceUser` is the employee who served the customer. */
  serviceTime: optional(time),
  serviceUser: optional(employee),
  positionNo: optional(code<PositionNo>),
  departmentNo: optional(text),
  gender: optional(code<'F' | 'M'>),
  avatar: optional(text),
  stage: optional(code<Stage>),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
  name: optional(text),
})

export interface WaitLogs extends RecordOf<typeof waitLogs> {}
export const waitLogs = shape({
  logs: nullable(list<ServiceLog>(serviceLog)),
  logFillStatus: optional(shape({ waitCount: optional(number), finishCount: optional(number), finishRate: optional(number) })),
})

export interface StaffLogStatus extends RecordOf<typeof staffLogStatus> {}
export const staffLogStatus = shape({
  id,
  name: text,
  avatar: optional(text),
  positionNo: optional(code<PositionNo>),
  taskCount: optional(number),
  fillCount: optional(number),
  unFillCount: optional(number),
})

export interface AnnotatedLogs extends RecordOf<typeof annotatedLogs> {}
export const annotatedLogs = shape({
  logTotal: optional(number),
  newLogNum: optional(number),
  annotationNum: optional(number),
  logs: nullable(list<ServiceLog>(serviceLog)),
})

export interface ServiceBill extends RecordOf<typeof serviceBill> {}
const serviceBill = shape({
  billId: id,
  billNo: text,
  billUserId: id,
  serviceTime: optional(time),
  customer: optional<Customer>(customer),
  property: nullable(list<ServedItem>(servedItem)),
  serviceUser: optional(employee),
  logId: optional(id),
  log: optional<ServiceLog>(serviceLog),
  isRemindLog: optional(yesNo),
})

export interface ServiceBills extends RecordOf<typeof serviceBills> {}
export const serviceBills = shape({ list: list<ServiceBill>(serviceBill), unFillCount: optional(number), fillCount: optional(number) })

export interface CustomerVisit extends RecordOf<typeof customerVisit> {}
export const customerVisit = shape({
  serviceTime: needed(time),
  property: nullable(list<ServedItem>(servedItem)),
  isUnLog: optional(yesNo),
})

export interface StaffVisits extends RecordOf<typeof staffVisits> {}
export const staffVisits = shape({
  unLogCount: optional(number),
  logCount: optional(number),
  logRate: optional(number),
  userServiceList: nullable(list(shape({ ...visitToLog.fields, customer: optional<Customer>(customer) }))),
})

const changedLog = shape({
  isVisible: yesNo,
  content: list<LogItem>(logItem),
  consumeTime: optional(numberOrText),
  /** The linked bill. `null` removes the link. */
  billNo: nullable(text),
  billId: nullable(id),
  billUserId: nullable(id),
})

export interface LogCreation extends RecordOf<typeof logCreation> {}
export const logCreation = shape({
  ...changedLog.fields,
  logTplCode: text,
  logTplName: text,
  customerId: id,
  customerShopId: optional(id),
  customer: shape({ ...namedRecord.fields, no: optional(text), mobile: optional(text) }),
})

interface ChangedLog extends RecordOf<typeof changedLog> {}
export type LogChange = { id: Id } & (ChangedLog | { status: 'DELETED' })
export const logChange = shape({ ...changedLog.fields, id, status: optional(oneOf('DELETED')) })

export const logVisibility = shape({ id, isVisible: yesNo })
export const logPin = shape({ optType: oneOf('TOP', 'UN_TOP') })

export interface LogAnnotationCreation extends RecordOf<typeof logAnnotationCreation> {}
export const logAnnotationCreation = shape({
  logId: optional(id),
  shopId: optional(id),
  content: optional(text),
  imgs: optional(list(text)),
})

export interface LogAnnotationChange extends RecordOf<typeof logAnnotationChange> {}
export const logAnnotationChange = shape({
  ...logAnnotationCreation.fields,
  id: optional(id),
  status: optional(oneOf('NORMAL', 'DELETE')),
})

const paging = shape({ pageNum: needed(number), pageSize: needed(number) })

export interface AnnotationQuery extends RecordOf<typeof annotationQuery> {}
export const annotationQuery = shape({
  pageNum: optional(number),
  pageSize: optional(number),
  shopId: optional(id),
  customerId: optional(id),
  startTime: optional(time),
  endTime: optional(time),
  userIds: optional(numberOrText),
  departmentNo: optional(text),
  consumeTime: optional(text),
  isAnnotation: optional(oneOf('Y')),
  /** "Y" includes the annotations on results of phase plans. */
  isViQuery: optional(oneOf('Y')),
  logTplCode: optional(text),
})

export interface ServiceBillQuery extends RecordOf<typeof serviceBillQuery> {}
export const serviceBillQuery = shape({
  ...paging.fields,
  shopId: nullable(id),
  customerId: optional(id),
  userIds: nullable(list(id)),
  startTime: optional(time),
  endTime: optional(time),
  /** "Y" for bills with a service log, "N" for bills without a service log. */
  isFill: optional(yesNo),
})

export interface StaffPeriod extends RecordOf<typeof staffPeriod> {}
export const staffPeriod = shape({
  ...paging.fields,
  shopId: nullable(id),
  userIds: nullable(list(id)),
  startTime: needed(time),
  endTime: needed(time),
})
export const logStatusQuery = shape({
  ...staffPeriod.fields,
  orderCloums: nullable(oneOf('finishRate', 'taskCount')),
  orderSorts: oneOf('DESC'),
})
