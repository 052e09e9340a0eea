import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { NamedRecord } from './named'

type ApprovalStatus =
  | 'AUDIT_PENDING' | 'AUDIT_FINISHED' | 'AUTH_STATUS_SUCCESS' | 'AUDIT_REFUSE'
  /** The application expired without a decision. */
  | 'AUDIT_INVALID'
  /** The operation was approved, but the server couldn't carry it out. */
  | 'AUDIT_ERROR' | 'ERROR'

export type Texts = string | string[]

/** An employee's application for an operation that needs an approval, such as a refund. */
export interface Approval {
  id: Id
  /** Code of the operation. Each one has a file in `web/approvals/kinds/`. */
  code: string
  status: ApprovalStatus
  /** Id of the employee who applied. */
  userId?: Id
  /** "Y" if the operation needed no approval and has already been carried out. */
  isAuto?: YesNo
  createTs?: EpochMs
  lastUpdateTs?: EpochMs
  remark?: Texts
  /** Id of the employee who decided. `authRemark` is the reason for the decision. */
  authUserId?: Id
  authRemark?: Texts
  errorMsg?: Texts
  content?: ApprovalContent
  params?: ApprovalParams
}
export const approval = shape<Approval>({ id: number, code: text, status: text }, {
  userId: number, isAuto: text, createTs: time, lastUpdateTs: time, remark: asSent, authUserId: number, authRemark: asSent, errorMsg: asSent,
  content: asSent, params: asSent,
})

/** An item of an exchange: "OUT" if the customer returns it, "IN" if the customer receives it. */
export interface ExchangedItem {
  name?: string
  item?: { name: string }[]
  isMixed?: YesNo
  swapType?: 'OUT' | 'IN'
  num?: number
  isUnLimitTimes?: YesNo
  consumeType?: YesNo
  singleAmount?: Fen
  amount?: Fen
  cost?: Fen
  billItemExtBody?: { debtClearData?: { balance?: Fen; bonus?: Fen } }
}

interface DebtDetails {
  detail?: { itemType?: string; target?: { name?: string; shortName?: string }[]; num?: number; amount?: Fen }
  clearAmount?: Fen
  sumDebt?: Fen
  remainingDebt?: Fen
  times?: number
  afterTimes?: number
}

interface PaymentDetails {
  /** Number of the payment at the payment provider. */
  outTradeNo?: string
  channel?: string
  billThdPayment?: { isRefund?: YesNo; billNo?: string; billId?: Id; amount?: Fen }[]
}

/** Details of an order in the online mall. */
interface OrderDetails {
  orderItemList?: OrderedItem[]
  actualPay?: Fen
  customerRemark?: Texts
}

export interface ApprovalContent extends DebtDetails, PaymentDetails, OrderDetails {
  text?: string
  customer?: Partial<NamedRecord>
  shopId?: Id
  no?: string
  billNo?: string
  bill?: { no?: string; shopId?: Id }
  billBody?: { sourceBillNo?: string; sourceBillId?: Id }
  /** Type of the bill that is undone, or codes of the payment methods that are refunded. */
  type?: Texts
  amount?: Fen
  remark?: Texts
  createTs?: EpochMs
  consumeTime?: EpochMs
  submitTime?: EpochMs
  createUser?: Partial<NamedRecord>
  userName?: string
  department?: { departmentNo: string }[]
  departmentName?: Texts
  departmentList?: string[]
}

interface OrderedItem {
  mallItemName?: string
  mallItemNum?: number
  price?: Fen
  actualPay?: Fen
  payType?: Texts
  payTypes?: Texts
  payChannel?: string
  selfTakeShopId?: Id
  /** Id of the employee who promoted the item. `userProfit` is the employee's commission. */
  userId?: Id
  userProfit?: Fen
}

/** The request that the server carries out if the application is approved. */
interface ApprovalParams {
  id?: Id
  customer?: Partial<NamedRecord>
  shopId?: Id
  remark?: Texts
  billBody?: { billId?: Id; amount?: Fen; remark?: string[]; departmentName?: string; submitTime?: EpochMs }
  billPaymentList?: { payTypeName?: string; amount?: Fen }[]
  purchaseList?: { billItemBody?: ExchangedItem; billUserList?: { user?: Partial<NamedRecord> }[] }[]
}

export interface ApprovalList {
  list: Approval[]
  /** Number of undecided applications for each kind of operation. */
  quantityList: { code: string; count: number }[]
}
export const approvalList = shape<ApprovalList>({ list: list(approval), quantityList: list(shape({ code: text, count: number }, {})) }, {})

/** Says who can approve a kind of operation. */
export interface ApprovalSetting {
  code: string
  type?: string
  roleCodes?: string[]
}
export const approvalSetting = shape<ApprovalSetting>({ code: text }, { type: text, roleCodes: list(text) })
