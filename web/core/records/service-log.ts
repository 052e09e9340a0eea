import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, ImagePath, YesNo } from '../wire'
import { visitToLog, type VisitToLog } from './audit'
import { customer, type Customer } from './customer'
import { blankSegment, type BlankSegment } from './profile'
import { namedRecord, type NamedRecord } from './named'
import type { PositionNo } from './staff'

type LogItemType =
  | 'radio' | 'checkbox' | 'number' | 'text' | 'date' | 'img'
  | 'SIGN' | 'RADIO_IMG' | 'CHECKBOX_IMG' | 'EXAMPLE_IMG' | 'TEXT_INPUT'

/** A picture that the employee chooses as an answer, or draws on. */
export interface LogPicture {
  name?: string
  value?: string
  imgSrc?: ImagePath
}

export interface LogItem {
  type: LogItemType
  title: string
  required?: boolean
  options?: string[] | LogPicture[]
  tooltip?: string
  /** "many" for a text field with several lines. */
  lineNum?: string
  format?: string
  color?: string
  inputText?: BlankSegment[]
  /** The answer. Several answers are a list as JSON text. Empty if the question hasn't been answered. */
  value?: string
}
const logItem = shape<LogItem>({ type: text, title: text }, {
  required: asSent, options: asSent, tooltip: text, lineNum: text, format: text, color: text, inputText: list(blankSegment), value: text,
})

/** A form for service logs, which the merchant has defined. */
export interface LogTemplate {
  code: string
  title: string
  /** Despite its name, "Y" hides logs with this template from customers. */
  isVisible: YesNo
  content: LogItem[]
}

/** A service or product of a visit. `code`, `type` or `itemType` is "TRIAL" for a trial and "BONUS" for a gift. */
export interface ServedItem {
  name: string
  times: number
  code?: string
  type?: string
  itemType?: string
}
const servedItem = shape<ServedItem>({ name: text, times: number }, { code: text, type: text, itemType: text })

type Employee = NamedRecord & { no: string }
const employee = shape<Employee, NamedRecord>({ no: text }, {}, namedRecord)

export interface LogAnnotation {
  id: Id
  logId: Id
  shopId?: Id
  content?: string
  imgs?: ImagePath[]
  status: 'NORMAL' | 'DELETE'
  createUser: NamedRecord
  createTs: EpochMs
}
const logAnnotation = shape<LogAnnotation>(
  { id: number, logId: number, status: text, createUser: namedRecord, createTs: time }, { shopId: number, content: text, imgs: list(text) },
)

type LogAuthor = NamedRecord & { shopId?: Id; no?: string; avatar?: string; positionNos?: PositionNo[] }
const logAuthor = shape<LogAuthor, NamedRecord>({}, { shopId: number, no: text, avatar: text, positionNos: list(text<PositionNo>) }, namedRecord)

type CustomerFields = 'name' | 'gender' | 'avatar' | 'stage' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'

/** What an employee wrote about a customer's visit, with the questions that the template had then. */
export interface ServiceLog extends Partial<Pick<Customer, CustomerFields>> {
  id: Id
  logTplCode: string
  logTplName: string
  content: LogItem[]
  /** Despite its name, "Y" hides the log from the customer. */
  isVisible: YesNo
  isTop: YesNo
  status: 'NORMAL' | 'DELETED'
  customerId: Id
  customerShopId: Id
  userId?: Id
  /** Time of the visit. Empty text if the log isn't about a visit. */
  consumeTime?: EpochMs | string
  billId?: Id
  billNo?: string
  /** Id of the author's entry in the bill's list of employees. */
  billUserId?: Id
  createUser: LogAuthor
  createTs: EpochMs
  annotations?: LogAnnotation[] | null
  property?: ServedItem[] | null
  customer?: Partial<Customer>
  isCrossShop?: YesNo
  /** Time of the visit's bill. `serviceUser` is the employee who served the customer. */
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

export interface WaitLogs {
  logs?: ServiceLog[] | null
  logFillStatus?: { waitCount: number; finishCount: number; finishRate: number }
}
export const waitLogs = shape<WaitLogs>({}, {
  logs: list(serviceLog), logFillStatus: shape({ waitCount: number, finishCount: number, finishRate: number }, {}),
})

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
  isUnLog?: YesNo
}
export const customerVisit = shape<CustomerVisit>({ serviceTime: time }, { property: list(servedItem), isUnLog: text })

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
