import type { Bill as BillReply, BillExtension, BillLine, BillStaffShare } from '@/core/calls/bills'
import type { EpochMs, Fen, Id, PositionNo, Shop, UserLevel, YesNo } from '@/core/wire'

/** The salon's records, as the server sends them: amounts in fen, times in epoch milliseconds, flags "Y" or "N". */

export interface Person {
  id: Id
  name: string
}

/** A member of staff. Her number is unique in her shop only. */
export interface Staff extends Person {
  no: string
  mobile: string
  gender: 'F' | 'M'
  /** Absent for head office. */
  shopId?: Id
  departmentNo?: string
  /** Her positions in the shop; none for a shop owner and for head office. */
  levels: UserLevel[]
  status: 'NORMAL' | 'DISABLED'
  /** An adviser leads the group of this number, a beautician works in it. */
  groupNo?: string
  /** Staff numbers of the group that an adviser leads. */
  groupUserNos?: string[]
  /** Takes bookings. */
  isReservation: YesNo
  isKpiEnable: YesNo
  /** The shops that someone of head office is limited to; none means all. */
  shopAssigned: Id[]
  /** The account's main user at this merchant. */
  initRoleCode: 'ROOT' | 'USER'
  avatar?: string
  label?: string[]
  introduction?: string
  versionTheme?: string
}

export type Stage = 'POTENTIAL' | 'TRIAL' | 'MEMBER' | 'DANGER'

export interface Customer extends Person {
  /** Number of her file. */
  no: string
  mobile: string
  /** Her WeChat, when a service account knows it. */
  userWxId?: string
  gender: 'F' | 'M'
  avatar?: string
  birthYear: number
  /** "MM-DD" */
  birthDay: string
  /** By the solar or the lunar calendar. */
  birthType: 'S' | 'L'
  /** Absent for a customer of head office. */
  shopId?: Id
  departmentNo: string
  sourceCode: string
  /** Her adviser and her beautician, by staff number in her shop. */
  distributionUserNo?: string
  distributionSubUserNo?: string
  users: { positionNo: PositionNo; no: string }[]
  stage: Stage
  classifyCode?: string
  classifySubCode?: string
  gradeNo?: string
  tags: { code: string; name: string }[]
  isInvitor: YesNo
  isPolling: YesNo
  isInvalid: YesNo
  /** Days between her visits. */
  serviceCycle: number
  lastServiceTime?: EpochMs
  lastServiceBillId?: Id
  createTs: EpochMs
  remark: string[]
}

export interface CustomerCard {
  id: Id
  customerId: Id
  status: 'NORMAL' | 'DELETED' | 'DELETE_CUSTOMER'
  cardTypeId: Id
  cardType: { id: Id; name: string }
  cardNo: string
  balance: Fen
  bonus: Fen
  /** Percent of the price. */
  serviceDiscount: number
  goodsDiscount: number
  shopId: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  remark: string[]
}

/** What a customer has bought and not used up: a course of a service. */
export interface CustomerProperty {
  id: Id
  customerId: Id
  type: 'PURCHASE' | 'TRIAL' | 'BONUS'
  propertyName: string
  property: Item[]
  isMixed: YesNo
  isDeposit: YesNo
  isUnLimitTimes: YesNo
  times: number
  timesTotal: number
  totalPrice: Fen
  balanceAmount: Fen
  debt: Fen
  shopId: Id
  recordBillId: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  lastConsumeTime?: EpochMs
  remark: string[]
}

/** A service or an article, as bills, bookings and courses name it. */
export interface Item extends Person {
  no: string
  shortName?: string
}

export interface Service extends Item {
  typeNo: string
  propertyType: 'SERVICE'
  price: Fen
  minutes: number
  status: 'NORMAL'
}

export interface Goods extends Item {
  typeNo: string
  propertyType: 'GOODS'
  price: Fen
  status: 'NORMAL'
}

export interface CardType extends Item {
  price: Fen
  bonusAmount: Fen
  serviceDiscount: number
  goodsDiscount: number
}

/** One sale or visit, settled at the cashier's. Without `settledTime` it is still open. */
export interface Bill extends Omit<BillReply, 'customer' | 'customerCard' | 'billUserKpiList' | 'billDepartmentKpiList'> {
  id: Id
  customerId: Id
  departmentList: string[]
  /** The customer's first visit ever, and the bill that made her a member. */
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
  billExtList: DebtRecord[]
}

/** How a line was paid, or what became later of what was left owing, with the staff credited. */
export interface DebtRecord extends BillExtension {
  billUserList: StaffShare[]
  lastUpdateTs: EpochMs
}

export interface ConsumeLine extends BillLine {
  item: Item[]
  customerPropertyId: Id
  /** What this use was worth. */
  worth: Fen
  billUserList: StaffShare[]
}

export interface Reservation {
  id: Id
  shopId: Id
  /** Absent when a member of staff is merely busy. */
  customerId?: Id
  startTime: EpochMs
  endTime: EpochMs
  userId: Id | null
  userNo: string | null
  userName: string | null
  roomId?: Id
  roomNo?: string
  roomName?: string
  bedId?: Id
  bedNo?: string
  bedName?: string
  property: (Item & { customerPropertyId?: Id; type?: CustomerProperty['type'] })[]
  remark: string
  status: 'NORMAL' | 'BILL' | 'SETTLED' | 'EXPIRED' | 'CANCEL'
  isOccupy: 'N' | 'Y' | 'A'
  channel?: string
  billId?: Id
  createTs: EpochMs
  createUser: { name: string; mobile?: string }
}

export type EventType = 'SERVICE' | 'BIRTH' | 'RIGHTS' | 'RIGHTS_REMIND' | 'ASSESSMENT'

/** Something about a customer that asks for attention; the server raises it. */
export interface CustomerEvent {
  id: Id
  eventType: EventType
  eventStatus: 'UNFINISHED' | 'FINISHED'
  status: 'NORMAL' | 'DELETED'
  shopId: Id
  customerId: Id
  createTs: EpochMs
  lastServiceTime?: EpochMs
  birthDay?: EpochMs
  cardBalance?: Fen
  propertyTimes?: number
  ext?: Record<string, unknown>
}

/** What staff wrote while they dealt with an event. */
export interface EventFollowUp {
  id: Id
  eventId: Id
  content: string
  imgs: string[]
  status: 'NORMAL' | 'DELETED'
  createUser: Person
  createTs: EpochMs
}

/** A to-do about a customer on a day. */
export interface CustomerAction {
  id: Id
  type: string
  actionTime: EpochMs
  actionStatus: 'UNFINISHED' | 'FINISHED'
  remark: string[]
  feedback?: string
  finishTs?: EpochMs
  finishUser?: string
  createTs: EpochMs
  createUser: Person
  customerId: Id
  shopId: Id
  eventId?: Id
  assessmentId?: Id
  lastServiceBillId?: Id
  ext?: Record<string, unknown>
  isNewAction: YesNo
}

/** What a customer thought of a visit. */
export interface Assessment {
  id: Id
  billId: Id
  customerId: Id
  shopId: Id
  assessmentTime: EpochMs
  assessmentDetail: { code: string; title: string; type: string; value: unknown; isTotal?: YesNo }[]
  eventId?: Id
}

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

/** A coupon the merchant gives away. Its amount is fen, or the price's share in hundredths of a tenth: 850 is 8.5折. */
export interface Coupon extends Person {
  type: 'MONEY' | 'RANDOM' | 'DISCOUNT'
  amount?: Fen
  randomMin?: Fen
  randomMax?: Fen
  validType: 'RELATIVE' | 'FIXED'
  validDays?: number
  effectiveDays?: number
  invalidStartTime?: EpochMs
  invalidEndTime?: EpochMs
  isAllowSend: YesNo
  isEnableMall: YesNo
  isEnableShop: YesNo
  isEnableConsumeAmount: YesNo
  consumeAmount?: Fen
}

export interface CustomerCoupon {
  id: Id
  customerId: Id
  couponName: string
  type: Coupon['type']
  amount?: Fen
  status: 'UN_USE' | 'USED' | 'DELETED'
  createTs: EpochMs
  invalidStartTime: EpochMs
  invalidEndTime: EpochMs
  couponRule: Coupon
}

export interface Room extends Person {
  no: string
  shopId: Id
  beds: { id: Id; no: string; name: string }[]
}

export type { PositionNo, Shop }
