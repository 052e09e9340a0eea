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
