import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Hundredths, Id, ImagePath, YesNo } from '../wire'
import type { PositionNo } from './staff'

export interface Bill {
  /** Number of the bill. It begins with "Z" if the bill takes over a debt from another shop. */
  no: string
  type: 'CONSUME' | 'CARD_PURCHASE' | 'CARD_RECHARGE' | 'REFUND_CARD'
  status: 'NORMAL' | 'HISTORY' | 'CANCEL'
  /** "Y" if the bill was entered later, for the day in `consumeTime`. */
  isFill?: YesNo
  /** "Y" if the customer exchanged something. If the type is "CARD_RECHARGE", the bill is a refund. */
  isSwap?: YesNo
  /** "Y" if employees of another shop helped to serve the customer. */
  isHelp?: YesNo
  amount: Fen
  shopId: Id
  submitTime: EpochMs
  settledTime?: EpochMs
  consumeTime?: EpochMs
  lastUpdateUser?: { name: string }
  /** Numbers of the departments. Older bills have `departmentName` instead. */
  departmentList?: string[]
  departmentName?: string
  groupList?: string[]
  groupName?: string
  remark?: string[]
  sign?: ImagePath
  customer?: BillCustomer
  customerCard?: BillCard
  billPaymentList: BillPayment[]
  purchaseList: BillLine[]
  consumeList: BillLine[]
  billUserKpiList: BillKpiRow[]
  billDepartmentKpiList: BillKpiRow[]
}

interface BillCustomer {
  id?: Id
  name: string
  mobile?: string
  gender?: 'F' | 'M'
  avatar?: ImagePath
  shopId?: Id
  /** Staff number of the customer's adviser. `distributionSubUserNo` is that of the beautician. */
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
  /** Discount in tenths: 85 is "8.5折" (15% off). */
  serviceDiscount?: number
  goodsDiscount?: number
}
const billCard = shape<BillCard>({}, {
  cardTypeName: text, cardNo: text, balance: number, bonus: number, serviceDiscount: number, goodsDiscount: number,
})

export interface BillPayment {
  /** Code of the payment method. With "CARD", "BONUS", "DEBT", "DEBT_TRANSFER" and "DEBT_CLEAR", no money is paid. */
  payType: string
  payTypeName: string
  amount: Fen
  status?: 'CANCEL'
  isRepayment?: YesNo
  isFill?: YesNo
  consumeTime?: EpochMs
}
const billPayment = shape<BillPayment>(
  { payType: text, payTypeName: text, amount: number }, { status: text, isRepayment: text, isFill: text, consumeTime: time },
)

export interface BillLine {
  item: BillLineItem[]
  num: number
  amount?: Fen
  itemType?: 'BONUS' | 'GOODS_BONUS' | 'TRIAL'
  isUnLimitTimes?: YesNo
  /** In an exchange, "OUT" is an item that the customer returned, "IN" one that the customer received. */
  swapType?: 'OUT' | 'IN'
  billExtList?: BillExtension[]
  billUserList?: BillStaffShare[]
  ext?: { upgradeCardType?: { cardTypeName: string }; refundCard?: { type: string } }
}

interface BillLineItem {
  id: Id
  name: string
  bonusAmount?: Fen
}

export interface BillExtension {
  /** "N" for the payment on the day of the sale, "Y" for a later repayment of the debt. */
  isRepayment: YesNo
  debtState?: 'TRANSFER_OUT' | 'CLEAR'
  billPaymentList: BillPayment[]
  billUserList: BillStaffShare[]
  lastUpdateTs?: EpochMs
  lastUpdateUser?: { name: string }
  /** Id of the shop that took over the debt. Missing for head office. */
  targetShopId?: Id | null
}

export interface BillStaffShare {
  userNo: string
  userName: string
  userShopId?: Id
  positionNo?: PositionNo
  /** "Y" if the customer asked for this employee. */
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

/** The effect of a bill on the KPIs of a department or an employee. Counts are in hundredths. */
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
  customerCount?: Hundredths
  customerTimes?: Hundredths
  customerDevelop?: Hundredths
  customerHold?: Hundredths
  propertyCount?: Hundredths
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
