import { list, asSent, id, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'
import type { EpochMs, Id } from '../wire'
import type { ManagerRole } from './staff'

/** The data of a push notification. Its `type` determines which fields are set. Phones may send the values as text. */
export interface PushDetails {
  type?: string
  id?: Id
  shopId?: Id
  userId?: Id
  userNo?: string
  positionNo?: ManagerRole | 'admin'
  customerId?: Id
  logId?: Id
  billId?: Id
  /** A time, or a date as a list of year, month and day. */
  consumeTime?: EpochMs | string | number[]
  reservationId?: Id
  userAuthorityRecordId?: Id
  year?: number
  month?: number
  departmentNo?: string
  managerRole?: ManagerRole
  kpiType?: string
  reportType?: string
  reportDateStart?: EpochMs
  reportDateEnd?: EpochMs
  customerShopId?: Id
  code?: string
  invalidTime?: EpochMs
  sessionId?: Id
  customerWechatId?: Id
  shopWechatId?: Id
  wechatId?: string
}

export interface PushPayload {
  module?: string
  shopId?: Id
  /** Number of the employee whose to-dos the notification is about. */
  userNo?: string
  /** When the employee's to-dos are due, as a code such as "TODAY_AFTER". */
  actionTime?: string
  sendTime?: EpochMs
  title?: string
  content?: string
  text?: string
  ext?: PushDetails
}

/** A notification in the user's list of notifications. */
export interface CrmMessage extends RecordOf<typeof crmMessage> {}
export const crmMessage = shape({
  id,
  userId: optional(id),
  status: optional(text),
  isRead: optional(yesNo),
  module: optional(text),
  shopId: optional(id),
  userNo: optional(text),
  actionTime: optional(text),
  sendTime: optional(time),
  title: optional(text),
  content: optional(text),
  text: optional(text),
  ext: optional(asSent<PushDetails>),
})

export interface MessageChange extends RecordOf<typeof messageChange> {}
export const messageChange = shape({
  id: optional(id),
  ids: list(id),
  isRead: optional(oneOf('Y')),
  status: optional(oneOf('DELETED')),
})
