import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { PositionNo } from './staff'

/** One sale or visit as the cashier has booked it: what was bought, used and paid, and what is still owed. */
export interface Bill {
  /** Begins with "Z" when it takes over a debt from another shop. */
  no: string
  type: 'CONSUME' | 'CARD_PURCHASE' | 'CARD_RECHARGE' | 'REFUND_CARD'
  /** "HISTORY" and "CANCEL" mean that it was deleted. */
  status: 'NORMAL' | 'HISTORY' | 'CANCEL'
  /** Entered afterwards, for the day in `consumeTime`. */
  isFill?: YesNo
  /** Something was exchanged. A recharge with this mark gives money back. */
  isSwap?: YesNo
  /** Staff of another shop helped. */
  isHelp?: YesNo
  /** Below 0 when money was given back. */
  amount: Fen
  shopId: Id
  submitTime: EpochMs
  settledTime?: EpochMs
  consumeTime?: EpochMs
  lastUpdateUser?: { name: string }
  /** Numbers of departments and staff groups; older bills have a name instead. */
  departmentList?: string[]
  departmentName?: string
  groupList?: string[]
  groupName?: string
  remark?: string[]
  /** Path of the picture with the customer's signature. */
  sign?: string
  customer?: BillCustomer
  customerCard?: BillCard
  billPaymentList: BillPayment[]
  purchaseList: BillLine[]
  consumeList: BillLine[]
  billUserKpiList: BillKpiRow[]
  billDepartmentKpiList: BillKpiRow[]
}

export interface BillCustomer {
  id?: Id
  name: string
  mobile?: string
  gender?: 'F' | 'M'
  avatar?: string
  shopId?: Id
  /** Who looks after her, by staff number in her shop. */
  distributionUserNo?: string
  distributionSubUserNo?: string
  stage?: string
  classifyCode?: string
  classifySubCode?: string
  classifyThdCode?: string
}

export interface BillCard {
  cardTypeName?: string
  cardNo?: string
  balance?: Fen
  bonus?: Fen
  /** Tenths: 85 is 8.5折. */
  serviceDiscount?: number
  goodsDiscount?: number
}

export interface BillPayment {
  /** "CARD", "BONUS", "DEBT", "DEBT_TRANSFER" and "DEBT_CLEAR" move no money; all others are ways to pay. */
  payType: string
  payTypeName: string
  amount: Fen
  status?: 'CANCEL'
  /** Pays back an earlier debt. */
  isRepayment?: YesNo
  /** Entered afterwards, for the day in `consumeTime`. */
  isFill?: YesNo
  consumeTime?: EpochMs
}

/** What a bill sells, or what was used of earlier purchases. */
export interface BillLine {
  item: BillLineItem[]
  num: number
  amount?: Fen
  itemType?: 'BONUS' | 'GOODS_BONUS' | 'TRIAL'
  isUnLimitTimes?: YesNo
  /** On exchange bills: given back, or taken for it. */
  swapType?: 'OUT' | 'IN'
  /** Of a purchase: how it was paid, and what became of its debt. */
  billExtList?: BillExtension[]
  /** Of a use: who did it. */
  billUserList?: BillStaffShare[]
  ext?: { upgradeCardType?: { cardTypeName: string }; refundCard?: { type: string } }
}

export interface BillLineItem {
  id: Id
  name: string
  /** Bonus money that comes with a card. */
  bonusAmount?: Fen
}

export interface BillExtension {
  /** "N" for what was paid and left owing at first, "Y" for a repayment. */
  isRepayment: YesNo
  /** The debt went to another shop, or was given up. */
  debtState?: 'TRANSFER_OUT' | 'CLEAR'
  billPaymentList: BillPayment[]
  billUserList: BillStaffShare[]
  lastUpdateTs?: EpochMs
  lastUpdateUser?: { name: string }
  /** Where the debt went; none means head office. */
  targetShopId?: Id | null
}

export interface BillStaffShare {
  userNo: string
  userName: string
  userShopId?: Id
  positionNo?: PositionNo
  /** The customer asked for her. */
  appoint?: YesNo
}

/** What a bill brought a department or a member of staff: money in fen, counts in hundredths. */
export interface BillKpiRow {
  departmentNo?: string
  departmentName?: string
  userId?: Id
  userNo?: string
  userName?: string
  userShopId?: Id
  positionNo?: PositionNo
  cash?: Fen
  consume?: Fen
  card?: Fen
  customerCount?: number
  customerTimes?: number
  customerDevelop?: number
  customerHold?: number
  propertyCount?: number
}
