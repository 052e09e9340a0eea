import type { EpochMs, Id, YesNo } from '../wire'
import type { Person } from './staff'

/** What a beautician wrote about a visit, by a template of the merchant's. */
export interface ServiceLog {
  id: Id
  logTplCode: string
  logTplName: string
  content: LogItem[]
  isVisible: YesNo
  isTop: YesNo
  status: 'NORMAL' | 'DELETED'
  customerId: Id
  customerShopId: Id
  consumeTime: EpochMs
  billId: Id
  billNo: string
  createUser: Person & { shopId?: Id }
  createTs: EpochMs
}

export interface LogItem {
  type: string
  title: string
  required?: boolean
  options?: unknown[]
  tooltip?: string
  lineNum?: string
  format?: string
  /** The answer, always as text. */
  value?: string
}

export interface LogTemplate {
  code: string
  title: string
  isVisible: YesNo
  content: LogItem[]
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
  createUser: { id: Id; name: string }
  createTs: EpochMs
}

/** What was done or sold at a visit: bought, tried ("TRIAL") or given ("BONUS"), which stands in either field. */
export interface ServedItem {
  name: string
  times: number
  code?: string
  type?: string
}

export interface ServiceBill {
  billId: Id
  billNo: string
  billUserId: Id
  serviceTime?: EpochMs
  property?: ServedItem[] | null
  serviceUser?: { id: Id; no: string; name: string }
  /** The log that has been written about it. */
  logId?: Id
}

export interface CustomerVisit {
  serviceTime: EpochMs
  property?: ServedItem[] | null
  /** "Y" while nobody has written about it. */
  isUnLog?: YesNo
}
