import type { EpochMs, Id, YesNo } from '../wire'
import type { Customer } from './customer'
import type { BlankSegment } from './profile'
import type { Person, PositionNo } from './staff'

export type LogItemType =
  | 'radio' | 'checkbox' | 'number' | 'text' | 'date' | 'img'
  | 'SIGN' | 'RADIO_IMG' | 'CHECKBOX_IMG' | 'EXAMPLE_IMG' | 'TEXT_INPUT'

/** A picture to choose or to draw on. */
export interface LogPicture {
  name?: string
  value?: string
  imgSrc?: string
}

/** One question of a log, and its answer. */
export interface LogItem {
  type: LogItemType
  title: string
  required?: boolean
  options?: string[] | LogPicture[]
  tooltip?: string
  /** "many" asks for several lines. */
  lineNum?: string
  /** Of a date: "day", "time" or both. */
  format?: string
  /** The ink of a signature. */
  color?: string
  inputText?: BlankSegment[]
  /** Always a text: what can be several things travels as a JSON list, and nothing as "". */
  value?: string
}

/** A form of the merchant's, by which staff write about visits. */
export interface LogTemplate {
  code: string
  title: string
  /** "Y" hides the log from the customer at first, written so. */
  isVisible: YesNo
  content: LogItem[]
}

/** What was done or sold at a visit: bought, tried ("TRIAL") or given ("BONUS"), which stands in one of the last fields. */
export interface ServedItem {
  name: string
  times: number
  code?: string
  type?: string
  itemType?: string
}

/** Of the customer, in lists that hold the logs of many. */
type ShownOfCustomer = 'name' | 'gender' | 'avatar' | 'stage' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'

/** What a beautician wrote about a visit, by a template of the merchant's, whose questions it keeps. */
export interface ServiceLog extends Partial<Pick<Customer, ShownOfCustomer>> {
  id: Id
  logTplCode: string
  logTplName: string
  content: LogItem[]
  /** "Y" when it is hidden, written so. */
  isVisible: YesNo
  isTop: YesNo
  status: 'NORMAL' | 'DELETED'
  customerId: Id
  customerShopId: Id
  /** The visit it is about, as text when it comes from the server; "" for none. */
  consumeTime?: EpochMs | string
  billId?: Id
  billNo?: string
  /** The line of the bill's staff that it belongs to. */
  billUserId?: Id
  createUser: Person & { shopId?: Id; no?: string; avatar?: string; positionNos?: PositionNo[] }
  createTs: EpochMs
  annotations?: LogAnnotation[] | null
  property?: ServedItem[] | null
  customer?: Partial<Customer>
  /** Written in another shop than the customer's. */
  isCrossShop?: YesNo
  /** When the visit's bill was settled, and who served her: whose work the log tells of. */
  serviceTime?: EpochMs
  serviceUser?: Person & { no: string }
  positionNo?: PositionNo
  departmentNo?: string
}

/** A remark that a colleague has put under a service log. */
export interface LogAnnotation {
  id: Id
  logId: Id
  shopId?: Id
  content?: string
  /** Paths of pictures. */
  imgs?: string[]
  status: 'NORMAL' | 'DELETE'
  createUser: Person
  createTs: EpochMs
}

/** A bill with the log that has been written about it. */
export interface ServiceBill {
  billId: Id
  billNo: string
  billUserId: Id
  serviceTime?: EpochMs
  customer?: Customer
  property?: ServedItem[] | null
  serviceUser?: Person & { no: string }
  logId?: Id
  log?: ServiceLog
  /** She has been reminded to write one. */
  isRemindLog?: YesNo
}

export interface CustomerVisit {
  serviceTime: EpochMs
  property?: ServedItem[] | null
  /** "Y" while nobody has written about it. */
  isUnLog?: YesNo
}
