import { asSent, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { ManagerRole } from './staff'

/** What a push notification is about. Its type decides which fields it has; the phone may send them as text. */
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
  /** A time, or a day as its year, month and day. */
  consumeTime?: EpochMs | string | number[]
  reservationId?: Id
  /** Approvals. */
  userAuthorityRecordId?: Id
  /** Targets and plans. */
  year?: number
  month?: number
  departmentNo?: string
  managerRole?: ManagerRole
  kpiType?: string
  /** Reports. */
  reportType?: string
  reportDateStart?: EpochMs
  reportDateEnd?: EpochMs
  /** Invitations. */
  customerShopId?: Id
  /** Stock. */
  code?: string
  invalidTime?: EpochMs
  /** Chats. */
  sessionId?: Id
  customerWechatId?: Id
  shopWechatId?: Id
  wechatId?: string
}

/** A push notification as the phone passes it on, and as the server lists it. */
export interface PushPayload {
  module?: string
  shopId?: Id
  title?: string
  content?: string
  text?: string
  ext?: PushDetails
}

/** A message to an employee: a push notification that the server keeps. */
export interface CrmMessage extends PushPayload {
  id: Id
  userId?: Id
  /** "DELETED" after it was deleted. */
  status?: string
  isRead?: YesNo
  sendTime?: EpochMs
}
export const crmMessage = shape<CrmMessage>({ id: number }, {
  userId: number, status: text, isRead: text, sendTime: time, module: text, shopId: number, title: text, content: text, text, ext: asSent,
})
