import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import { visitToLog, type VisitToLog } from './audit'
import { customer, type Customer } from './customer'
import { blankSegment, type BlankSegment } from './profile'
import { namedRecord, type NamedRecord } from './named'
import type { PositionNo } from './staff'

export type LogItemType =
  | 'radio' | 'checkbox' | 'number' | 'text' | 'date' | 'img'
  | 'SIGN' | 'RADIO_IMG' | 'CHECKBOX_IMG' | 'EXAMPLE_IMG' | 'TEXT_INPUT'

/** A picture to select or to draw on. */
export interface LogPicture {
  name?: string
  value?: string
  imgSrc?: string
}

/** A question of a service log, and its answer. */
export interface LogItem {
  type: LogItemType
  title: string
  required?: boolean
  options?: string[] | LogPicture[]
  tooltip?: string
  /** "many" for a text of several lines. */
  lineNum?: string
  /** For a date: "day", "time" or both. */
  format?: string
  /** The colour of a signature. */
  color?: string
  inputText?: BlankSegment[]
  /** Always a text: several answers are a JSON list, no answer is "". */
  value?: string
}
const logItem = shape<LogItem>({ type: text, title: text }, {
  required: asSent, options: asSent, tooltip: text, lineNum: text, format: text, color: text, inputText: list(blankSegment), value: text,
})

/** A form of the merchant for service logs. */
export interface LogTemplate {
  code: string
  title: string
  /** "Y" hides new logs from the customer. */
  isVisible: YesNo
  content: LogItem[]
}

/** Something done or sold during a visit. One of the last fields says if it was a trial ("TRIAL") or a gift ("BONUS"). */
export interface ServedItem {
  name: string
  times: number
  code?: string
  type?: string
  itemType?: string
}
const servedItem = shape<ServedItem>({ name: text, times: number }, { code: text, type: text, itemType: text })

/** An employee with the staff number. */
type Employee = NamedRecord & { no: string }
const employee = shape<Employee, NamedRecord>({ no: text }, {}, namedRecord)

/** An annotation that a colleague wrote on a service log. */
export interface LogAnnotation {
  id: Id
  logId: Id
  shopId?: Id
  content?: string
  /** Paths of pictures. */
  imgs?: string[]
  status: 'NORMAL' | 'DELETE'
  createUser: NamedRecord
  createTs: EpochMs
}
const logAnnotation = shape<LogAnnotation>(
  { id: number, logId: number, status: text, createUser: namedRecord, createTs: time }, { shopId: number, content: text, imgs: list(text) },
)

type LogAuthor = NamedRecord & { shopId?: Id; no?: string; avatar?: string; positionNos?: PositionNo[] }
const logAuthor = shape<LogAuthor, NamedRecord>({}, { shopId: number, no: text, avatar: text, positionNos: list(text<PositionNo>) }, namedRecord)

/** The customer's fields that lists of logs contain. */
type CustomerFields = 'name' | 'gender' | 'avatar' | 'stage' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'

/** What an employee wrote about a visit. It keeps the questions of its template. */
export interface ServiceLog extends Partial<Pick<Customer, CustomerFields>> {
  id: Id
  logTplCode: string
  logTplName: string
  content: LogItem[]
  /** "Y" if the log is hidden from the customer. */
  isVisible: YesNo
  isTop: YesNo
  status: 'NORMAL' | 'DELETED'
  customerId: Id
  customerShopId: Id
  /** The author. */
  userId?: Id
  /** The time of the visit; "" if the log isn't about one. */
  consumeTime?: EpochMs | string
  billId?: Id
  billNo?: string
  /** The entry of the bill's staff list that the log belongs to. */
  billUserId?: Id
  createUser: LogAuthor
  createTs: EpochMs
  annotations?: LogAnnotation[] | null
  property?: ServedItem[] | null
  customer?: Partial<Customer>
  /** Whether it was written in another shop than the customer's. */
  isCrossShop?: YesNo
  /** When the bill was settled, and the employee who served the customer. */
  serviceTime?: EpochMs
  serviceUser?: Employee
  positionNo?: PositionNo
  departmentNo?: string
}
export const serviceLog = shape<ServiceLog>(
  {
    id: number, logTplCode: text, logTplName: text, content: list(logItem), isVisible: text, isTop: text, status: text, customerId: number,
    customerShopId: number, createUser: logAuthor, createTs: time,
  },
  {
    name: text, gender: text, avatar: text, stage: text, classifyCode: text, classifySubCode: text, classifyThdCode: text, userId: number,
    consumeTime: asSent,
    billId: number, billNo: text, billUserId: number, annotations: list(logAnnotation), property: list(servedItem), customer,
    isCrossShop: text, serviceTime: time, serviceUser: employee, positionNo: text, departmentNo: text,
  },
)

/** The logs about an employee's visits, and how many are still missing. */
export interface WaitLogs {
  logs?: ServiceLog[] | null
  logFillStatus?: { waitCount: number; finishCount: number; finishRate: number }
}
export const waitLogs = shape<WaitLogs>({}, {
  logs: list(serviceLog), logFillStatus: shape({ waitCount: number, finishCount: number, finishRate: number }, {}),
})

/** How many of an employee's visits have a log. */
export interface StaffLogStatus {
  id: Id
  name: string
  positionNo?: PositionNo
  taskCount: number
  fillCount: number
  unFillCount: number
}
export const staffLogStatus = shape<StaffLogStatus>(
  { id: number, name: text, taskCount: number, fillCount: number, unFillCount: number }, { positionNo: text },
)

export interface AnnotatedLogs {
  logTotal?: number
  newLogNum?: number
  annotationNum?: number
  logs?: ServiceLog[] | null
}
export const annotatedLogs = shape<AnnotatedLogs>({}, { logTotal: number, newLogNum: number, annotationNum: number, logs: list(serviceLog) })

/** A bill with the log about it, if there is one. */
export interface ServiceBill {
  billId: Id
  billNo: string
  billUserId: Id
  serviceTime?: EpochMs
  customer?: Customer
  property?: ServedItem[] | null
  serviceUser?: Employee
  logId?: Id
  log?: ServiceLog
  /** The employee has been reminded to write the log. */
  isRemindLog?: YesNo
}
const serviceBill = shape<ServiceBill>({ billId: number, billNo: text, billUserId: number }, {
  serviceTime: time, customer, property: list(servedItem), serviceUser: employee, logId: number, log: serviceLog, isRemindLog: text,
})

export interface ServiceBills {
  list: ServiceBill[]
  unFillCount?: number
  fillCount?: number
}
export const serviceBills = shape<ServiceBills>({ list: list(serviceBill) }, { unFillCount: number, fillCount: number })

export interface CustomerVisit {
  serviceTime: EpochMs
  property?: ServedItem[] | null
  /** "Y" if there is no log about it yet. */
  isUnLog?: YesNo
}
export const customerVisit = shape<CustomerVisit>({ serviceTime: time }, { property: list(servedItem), isUnLog: text })

/** An employee's visits, with or without a log. */
export interface StaffVisits {
  unLogCount?: number
  logCount?: number
  logRate?: number
  userServiceList?: StaffVisit[] | null
}
export type StaffVisit = VisitToLog & { customer?: Customer }
export const staffVisits = shape<StaffVisits>({}, {
  unLogCount: number, logCount: number, logRate: number, userServiceList: list(shape<StaffVisit, VisitToLog>({}, { customer }, visitToLog)),
})
