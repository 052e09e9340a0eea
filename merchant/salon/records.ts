import type { CustomerAction as ActionRecord } from '@/core/records/action'
import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import type { Bill as BillRecord, BillExtension, BillLine, BillStaffShare } from '@/core/records/bill'
import type { Consultation as ListedConsultation, ConsultationDetail, ConsultedItem } from '@/core/records/consultation'
import type { Customer as CustomerRecord } from '@/core/records/customer'
import type { CustomerEvent as EventRecord } from '@/core/records/event'
import type { Item } from '@/core/records/items'
import type { ProfileAnswer } from '@/core/records/profile'
import type { CrmMessage as MessageRecord } from '@/core/records/push'
import type { LogAnnotation, ServiceLog as LogRecord } from '@/core/records/service-log'
import type { Shop } from '@/core/records/shop'
import type { NamedRecord } from '@/core/records/named'
import type { PositionNo, StaffUser } from '@/core/records/staff'
import type { ShopWechat } from '@/core/records/wechat-account'
import type { WeComContact } from '@/core/records/wecom'
import type { EpochMs, Fen, Id, YesNo } from '@/core/wire'

/** Records as the server stores them: complete, and with fields that it doesn't send. */

export type { ActionEventMapping } from '@/core/records/action'
export type { CustomerCard, CustomerProperty } from '@/core/records/assets'
export type { Review } from '@/core/records/review'
export type { Coupon, CouponPack, CustomerCoupon } from '@/core/records/coupon'
export type { EventFollowUp, EventType } from '@/core/records/event'
export type { CardType, Goods, Item, Service } from '@/core/records/items'
export type { Booking } from '@/core/records/booking'
export type { Room } from '@/core/records/shop'
export type { LogItem, LogTemplate } from '@/core/records/service-log'
export type { PositionNo, Shop }

/** Makes these fields required. */
type With<Fields extends keyof Wire, Wire> = Omit<Wire, Fields> & Required<Pick<Wire, Fields>>

export interface Staff extends With<'mobile' | 'gender' | 'levels' | 'isReservation', StaffUser> {
  status: 'NORMAL' | 'DISABLED'
  isKpiEnable: YesNo
  /** The shops that an employee of head office may see; empty for all. */
  shopAssigned: Id[]
  /** "ROOT" is the merchant's main user. */
  initRoleCode: 'ROOT' | 'SHOP' | 'USER'
  versionTheme?: string
}

type Kept =
  | 'no' | 'mobile' | 'gender' | 'departmentNo' | 'sourceCode' | 'stage' | 'isInvitor' | 'isPolling' | 'isInvalid'
  | 'serviceCycle' | 'createTs' | 'remark'

export interface Customer extends With<Kept, Omit<CustomerRecord, 'users' | 'tags'>> {
  /** The assigned employees, each with the time of the assignment. */
  users: { positionNo: PositionNo; no: string; since: EpochMs }[]
  tags: { code: string; name: string }[]
}

export interface CustomerAction extends With<'createTs' | 'createUser' | 'isNewAction', Omit<ActionRecord, 'remark' | 'ext'>> {
  remark: string[]
  ext?: Record<string, unknown>
}

export interface CustomerEvent extends Omit<EventRecord, 'customerSnapshot' | 'eventFlow'> {
  readBy: Id[]
}

type WrittenInLog =
  | 'id' | 'logTplCode' | 'logTplName' | 'content' | 'isVisible' | 'isTop' | 'status' | 'customerId' | 'customerShopId'
  | 'billId' | 'billNo' | 'createTs'

export interface ServiceLog extends Pick<LogRecord, WrittenInLog> {
  /** The employee who served the customer, or the author of a log without a visit. */
  userId: Id
  createUser: NamedRecord
  consumeTime: EpochMs | ''
}

export interface Annotation extends Required<LogAnnotation> {
  readBy: Id[]
}

export interface Consultation extends ConsultationDetail, Pick<ListedConsultation, 'arriveStoreType' | 'billList'> {
  id: Id
  createTs: EpochMs
  customerId: Id
  propertyList: ConsultedItem[]
}

/** A sale or visit. Without `settledTime` the bill is still open. */
export interface Bill extends Omit<BillRecord, 'customer' | 'customerCard' | 'billUserKpiList' | 'billDepartmentKpiList'> {
  id: Id
  customerId: Id
  departmentList: string[]
  /** The customer's card that paid, or that was bought or topped up. */
  cardId?: Id
  /** The time of the cancellation. */
  cancelTime?: EpochMs
  /** The customer's first visit, and the bill that made them a member. */
  isNewCustomer?: YesNo
  isNewMember?: YesNo
  purchaseList: PurchaseLine[]
  consumeList: ConsumeLine[]
}

export interface StaffShare extends BillStaffShare {
  userId: Id
}

export interface PurchaseLine extends BillLine {
  amount: Fen
  /** The sold course or deposited goods; of an exchange also the returned course. */
  customerPropertyId?: Id
  billExtList: DebtRecord[]
}

/** A payment of a line with the credited employees: the first one, or a later change of its debt. */
export interface DebtRecord extends BillExtension {
  billUserList: StaffShare[]
  lastUpdateTs: EpochMs
}

/** A customer's answer to an item of a form. */
export interface Answer extends Pick<ProfileAnswer, 'profileSetId' | 'profileItemId' | 'content' | 'isScan'> {
  id: Id
  customerId: Id
  lastUpdateTs: EpochMs
}

/** A change of a card, an asset or points without a bill: imported from another system, or made by hand. */
export interface Correction {
  id: Id
  customerId: Id
  cardId?: Id
  propertyId?: Id
  type: string
  at: EpochMs
  balance?: Fen
  bonus?: Fen
  times?: number
  /** In hundredths. */
  point?: number
}

export interface ConsumeLine extends BillLine {
  item: Item[]
  customerPropertyId: Id
  /** The worth of this use. */
  worth: Fen
  billUserList: StaffShare[]
}

/** A contact of an employee in WeCom. Contacts of several employees with the same `weComCustomerId` are one person. */
export interface Contact extends WeComContact {
  weComCustomerId: string
  weComCustomerName: string
  qyrUserId: Id
  qyrPositionNo: PositionNo
  /** Whether the contact has removed the employee from their own contacts. */
  hasDeletedEmployee?: boolean
  mobile?: string
  createTs: EpochMs
}

/** A WeChat account through which a shop talks to its customers. */
export interface ServiceAccount extends ShopWechat {
  shopId: Id
}

/** A notification to an employee. */
export interface CrmMessage extends MessageRecord {
  userId: Id
  module: string
  /** JSON text whose `content` is displayed. */
  content: string
  isRead: YesNo
  status: 'NORMAL' | 'DELETED'
  sendTime: EpochMs
}

/** An employee's planned shift on one day, and the recorded arrivals and departures. */
export interface WorkDay {
  userId: Id
  shopId: Id
  /** Midnight of the day. */
  date: EpochMs
  plan?: ShiftSchedule
  attendanceRecords: AttendanceRecord[]
}
