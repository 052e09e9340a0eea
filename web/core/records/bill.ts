import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { PositionNo } from './staff'

/** A sale or visit: what was bought, used and paid, and what is still owed. */
export interface Bill {
  /** Begins with "Z" if the bill takes over a debt from another shop. */
  no: string
  type: 'CONSUME' | 'CARD_PURCHASE' | 'CARD_RECHARGE' | 'REFUND_CARD'
  /** "HISTORY" and "CANCEL" stand for deleted bills. */
  status: 'NORMAL' | 'HISTORY' | 'CANCEL'
  /** Entered later, for the day in `consumeTime`. */
  isFill?: YesNo
  /** Something was exchanged; a recharge is then a refund. */
  isSwap?: YesNo
  /** Whether employees of another shop helped. */
  isHelp?: YesNo
  /** Negative for refunds. */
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
  /** Path of the customer's signature. */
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
  /** The staff numbers of the adviser and the beautician. */
  distributionUserNo?: string
  distributionSubUserNo?: string
  stage?: string
  classifyCode?: string
  classifySubCode?: string
  classifyThdCode?: string
}
const billCustomer = shape<BillCustomer>({ name: text }, {
  id: number, mobile: text, gender: text, avatar: text, shopId: number, distributionUserNo: text, distributionSubUserNo: text,
  stage: text, classifyCode: text, classifySubCode: text, classifyThdCode: text,
})

export interface BillCard {
  cardTypeName?: string
  cardNo?: string
  balance?: Fen
  bonus?: Fen
  /** In tenths: 85 is 8.5折. */
  serviceDiscount?: number
  goodsDiscount?: number
}
const billCard = shape<BillCard>({}, {
  cardTypeName: text, cardNo: text, balance: number, bonus: number, serviceDiscount: number, goodsDiscount: number,
})

export interface BillPayment {
  /** "CARD", "BONUS", "DEBT", "DEBT_TRANSFER" and "DEBT_CLEAR" transfer no money; all others are payment methods. */
  payType: string
  payTypeName: string
  amount: Fen
  status?: 'CANCEL'
  /** Repays an earlier debt. */
  isRepayment?: YesNo
  /** Entered later, for the day in `consumeTime`. */
  isFill?: YesNo
  consumeTime?: EpochMs
}
const billPayment = shape<BillPayment>(
  { payType: text, payTypeName: text, amount: number }, { status: text, isRepayment: text, isFill: text, consumeTime: time },
)

/** Something sold, or used of earlier purchases. */
export interface BillLine {
  item: BillLineItem[]
  num: number
  amount?: Fen
  itemType?: 'BONUS' | 'GOODS_BONUS' | 'TRIAL'
  isUnLimitTimes?: YesNo
  /** For exchanges: returned, or received in return. */
  swapType?: 'OUT' | 'IN'
  /** For purchases: the payments, and what happened to the debt. */
  billExtList?: BillExtension[]
  /** For uses: the employees who did the service. */
  billUserList?: BillStaffShare[]
  ext?: { upgradeCardType?: { cardTypeName: string }; refundCard?: { type: string } }
}

export interface BillLineItem {
  id: Id
  name: string
  /** The gift amount that comes with a card. */
  bonusAmount?: Fen
}

export interface BillExtension {
  /** "N" for the first payment and the debt it left, "Y" for a repayment. */
  isRepayment: YesNo
  /** The debt was transferred to another shop, or waived. */
  debtState?: 'TRANSFER_OUT' | 'CLEAR'
  billPaymentList: BillPayment[]
  billUserList: BillStaffShare[]
  lastUpdateTs?: EpochMs
  lastUpdateUser?: { name: string }
  /** The shop that took over the debt; none for head office. */
  targetShopId?: Id | null
}

export interface BillStaffShare {
  userNo: string
  userName: string
  userShopId?: Id
  positionNo?: PositionNo
  /** The customer asked for this employee. */
  appoint?: YesNo
}
const billStaffShare = shape<BillStaffShare>({ userNo: text, userName: text }, { userShopId: number, positionNo: text, appoint: text })
const billExtension = shape<BillExtension>(
  { isRepayment: text, billPaymentList: list(billPayment), billUserList: list(billStaffShare) },
  { debtState: text, lastUpdateTs: time, lastUpdateUser: shape({ name: text }, {}), targetShopId: number },
)
const billLine = shape<BillLine>({ item: list(shape({ id: number, name: text }, { bonusAmount: number })), num: number }, {
  amount: number, itemType: text, isUnLimitTimes: text, swapType: text, billExtList: list(billExtension), billUserList: list(billStaffShare),
  ext: asSent,
})

/** What a bill contributes to the figures of a department or an employee: money in fen, counts in hundredths. */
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
const billKpiRow = shape<BillKpiRow>({}, {
  departmentNo: text, departmentName: text, userId: number, userNo: text, userName: text, userShopId: number, positionNo: text, cash: number,
  consume: number, card: number, customerCount: number, customerTimes: number, customerDevelop: number, customerHold: number,
  propertyCount: number,
})

export const bill = shape<Bill>(
  {
    no: text, type: text, status: text, amount: number, shopId: number, submitTime: time, billPaymentList: list(billPayment),
    purchaseList: list(billLine), consumeList: list(billLine), billUserKpiList: list(billKpiRow), billDepartmentKpiList: list(billKpiRow),
  },
  {
    isFill: text, isSwap: text, isHelp: text, settledTime: time, consumeTime: time, lastUpdateUser: shape({ name: text }, {}),
    departmentList: list(text), departmentName: text, groupList: list(text), groupName: text, remark: list(text), sign: text,
    customer: billCustomer, customerCard: billCard,
  },
)
