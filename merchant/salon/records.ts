import type { CustomerAction as ActionRecord } from '@/core/records/action'
import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import type { CustomerCard as CardRecord, CustomerProperty as PropertyRecord } from '@/core/records/assets'
import type { Bill as BillRecord, BillExtension, BillLine, BillPayment as PaymentRecord, BillStaffShare } from '@/core/records/bill'
import type { Booking as BookingRecord } from '@/core/records/booking'
import type { Consultation as ListedConsultation, ConsultationDetail, ConsultedItem } from '@/core/records/consultation'
import type { Customer as CustomerRecord } from '@/core/records/customer'
import type { CustomerCoupon as CouponRecord } from '@/core/records/coupon'
import type { CustomerEvent as EventRecord, EventFollowUp as FollowUpRecord } from '@/core/records/event'
import type { CardType as CardTypeRecord, Goods as GoodsRecord, Item, Service as ServiceRecord } from '@/core/records/items'
import type { ProfileAnswer } from '@/core/records/profile'
import type { CrmMessage as MessageRecord } from '@/core/records/push'
import type { LogAnnotation, ServiceLog as LogRecord } from '@/core/records/service-log'
import type { Shop } from '@/core/records/shop'
import type { NamedRecord } from '@/core/records/named'
import type { PositionNo, StaffUser } from '@/core/records/staff'
import type { ShopWechat } from '@/core/records/wechat-account'
import type { WeComContact } from '@/core/records/wecom'
import type { EpochMs, Fen, Id, YesNo } from '@/core/wire'

/** Records as the server stores them. They have more fields than the records of the web app, and fewer optional ones. */

export type { ActionEventMapping } from '@/core/records/action'
export type { Review } from '@/core/records/review'
export type { Coupon, CouponPack } from '@/core/records/coupon'
export type { EventType } from '@/core/records/event'
export type { Item } from '@/core/records/items'
export type { Room } from '@/core/records/shop'
export type { LogItem, LogTemplate } from '@/core/records/service-log'
export type { Shop }

type With<Fields extends keyof Wire, Wire> = Omit<Wire, Fields> & Required<Pick<Wire, Fields>>

export type Service = With<'price' | 'minutes', ServiceRecord>
export type Goods = With<'price', GoodsRecord>
export type CardType = With<'price' | 'bonusAmount' | 'serviceDiscount' | 'goodsDiscount', CardTypeRecord>
export type CustomerCard = With<
  'customerId' | 'cardTypeId' | 'balance' | 'bonus' | 'serviceDiscount' | 'goodsDiscount' | 'shopId' | 'createTs',
  CardRecord
>
export type CustomerProperty = With<
  'customerId' | 'times' | 'timesTotal' | 'totalPrice' | 'balanceAmount' | 'debt' | 'shopId' | 'recordBillId' | 'createTs',
  PropertyRecord
>
export type Booking = With<'createTs', BookingRecord>
export type EventFollowUp = With<'eventId' | 'createTs', FollowUpRecord>
export type CustomerCoupon = With<'createTs' | 'customerId' | 'invalidStartTime' | 'invalidEndTime', CouponRecord>

export interface Staff extends With<'mobile' | 'gender' | 'levels' | 'isReservation', StaffUser> {
  status: 'NORMAL' | 'DISABLED'
  isKpiEnable: YesNo
  /** Ids of the shops that an employee of head office may see. Empty if the employee may see all shops. */
  shopAssigned: Id[]
  /** "ROOT" is the merchant's main user, "SHOP" a shop owner. */
  initRoleCode: 'ROOT' | 'SHOP' | 'USER'
  versionTheme?: string
}

type Kept =
  | 'no'
  | 'mobile'
  | 'gender'
  | 'departmentNo'
  | 'sourceCode'
  | 'stage'
  | 'isInvitor'
  | 'isPolling'
  | 'isInvalid'
  | 'serviceCycle'
  | 'createTs'
  | 'remark'

export interface Customer extends With<Kept, Omit<CustomerRecord, 'users' | 'tags' | 'userWxId'>> {
  users: { positionNo: PositionNo; no: string; since: EpochMs }[]
  tags: { code: string; name: string }[]
  lastUpdateTs?: EpochMs
}

/** A to-do, visit, purchase, booking or review, as the web app receives it. */
export type DatedAction = With<'actionTime', ActionRecord>

export interface CustomerAction extends With<'createTs' | 'createUser' | 'isNewAction', Omit<DatedAction, 'remark' | 'ext' | 'shopId'>> {
  remark: string[]
  ext?: Record<string, unknown>
}

export interface CustomerEvent extends With<'createTs', Omit<EventRecord, 'customerSnapshot' | 'eventFlow' | 'shopId'>> {
  readBy: Id[]
}

type WrittenInLog =
  'id' | 'logTplCode' | 'logTplName' | 'content' | 'isVisible' | 'isTop' | 'status' | 'customerId' | 'billId' | 'billNo' | 'createTs'

export interface ServiceLog extends With<'createTs', Pick<LogRecord, WrittenInLog>> {
  /** Employee who served the customer. For a log without a visit, this is the author. */
  userId: Id
  createUser: NamedRecord
  consumeTime: EpochMs | ''
}

export interface Annotation extends Required<Omit<LogAnnotation, 'shopId'>> {
  readBy: Id[]
}

export interface Consultation extends ConsultationDetail, Pick<ListedConsultation, 'arriveStoreType' | 'billList'> {
  id: Id
  createTs: EpochMs
  customerId: Id
  propertyList: With<'count' | 'unitPrice' | 'amount', ConsultedItem>[]
}

export type BillPayment = With<'amount', PaymentRecord>

/** Bill for a sale or a visit. It is open as long as `settledTime` is missing. */
export interface Bill extends With<
  'amount' | 'shopId' | 'submitTime',
  Omit<BillRecord, 'customer' | 'customerCard' | 'billUserKpiList' | 'billDepartmentKpiList'>
> {
  id: Id
  customerId: Id
  departmentList: string[]
  billPaymentList: BillPayment[]
  /** Card that was used to pay, or that was sold or topped up. */
  cardId?: Id
  cancelTime?: EpochMs
  /** Whether the bill belongs to the customer's first visit. */
  isNewCustomer?: YesNo
  isNewMember?: YesNo
  purchaseList: PurchaseLine[]
  consumeList: ConsumeLine[]
}

export interface StaffShare extends BillStaffShare {
  userId: Id
}

export interface PurchaseLine extends With<'num', BillLine> {
  amount: Fen
  /** Id of the course or goods that were sold. For the returned part of an exchange, this is the id of the returned course. */
  customerPropertyId?: Id
  billExtList: DebtRecord[]
}

/**
 * Payment of a bill line, with the employees who are credited for it. The first payment belongs to the sale, and later payments change the
 * debt.
 */
export interface DebtRecord extends BillExtension {
  billPaymentList: BillPayment[]
  billUserList: StaffShare[]
  lastUpdateTs: EpochMs
}

export interface Answer extends Pick<ProfileAnswer, 'profileSetId' | 'profileItemId' | 'content' | 'isScan'> {
  id: Id
  customerId: Id
  lastUpdateTs: EpochMs
}

/** Change of a card, a course or points that has no bill, because it was imported from another system or made by hand. */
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
  /** Number of points, multiplied by 100. */
  point?: number
}

export interface ConsumeLine extends With<'num', BillLine> {
  item: Item[]
  customerPropertyId: Id
  worth: Fen
  billUserList: StaffShare[]
}

/**
 * Contact of an employee in WeCom. A person whom several employees have added has a record for each, with the same
 * `weComCustomerId`.
 */
export interface Contact extends WeComContact {
  weComCustomerId: string
  weComCustomerName: string
  qyrUserId: Id
  qyrPositionNo: PositionNo
  hasDeletedEmployee?: boolean
  mobile?: string
  createTs: EpochMs
}

/** WeChat account with which a shop chats with its customers. */
export interface ServiceAccount extends Omit<ShopWechat, 'unReadCount'> {
  shopId: Id
}

export interface CrmMessage extends MessageRecord {
  userId: Id
  module: string
  /** JSON text with the displayed text in `content`. */
  content: string
  isRead: YesNo
  status: 'NORMAL' | 'DELETED'
  sendTime: EpochMs
}

export interface WorkDay {
  userId: Id
  shopId: Id
  date: EpochMs
  plan?: ShiftSchedule
  /** Shift that the employee had before the day off. It applies again if the day off is cancelled. */
  replacedShiftId?: Id
  /** Ids of the schedules that `plan` has replaced. */
  replacedPlanIds?: Id[]
  attendanceRecords: AttendanceRecord[]
}
