import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { NamedRecord } from './named'

export type ApprovalStatus =
  | 'AUDIT_PENDING' | 'AUDIT_FINISHED' | 'AUTH_STATUS_SUCCESS' | 'AUDIT_REFUSE'
  /** Nobody decided in time. */
  | 'AUDIT_INVALID'
  /** It was approved, but couldn't be carried out. */
  | 'AUDIT_ERROR' | 'ERROR'

/** Texts are sent alone or as lists. */
export type Texts = string | string[]

/** An operation that an employee has asked for, or a notice of one that took place. */
export interface Approval {
  id: Id
  /** Decides what kind of operation it is: see `web/approvals/kinds/`. */
  code: string
  status: ApprovalStatus
  /** The applicant. */
  userId?: Id
  /** "Y": the operation has already taken place. */
  isAuto?: YesNo
  createTs?: EpochMs
  lastUpdateTs?: EpochMs
  /** The applicant's reason. */
  remark?: Texts
  /** The employee who decided, and what they wrote. */
  authUserId?: Id
  authRemark?: Texts
  /** Why the operation failed or lapsed. */
  errorMsg?: Texts
  content?: ApprovalContent
  params?: ApprovalParams
}
export const approval = shape<Approval>({ id: number, code: text, status: text }, {
  userId: number, isAuto: text, createTs: time, lastUpdateTs: time, remark: asSent, authUserId: number, authRemark: asSent, errorMsg: asSent,
  content: asSent, params: asSent,
})

/** A purchase that is returned or received in an exchange. */
export interface ExchangedItem {
  name?: string
  /** The items of a package. */
  item?: { name: string }[]
  isMixed?: YesNo
  swapType?: 'OUT' | 'IN'
  num?: number
  isUnLimitTimes?: YesNo
  /** Whether some of it has been used. */
  consumeType?: YesNo
  singleAmount?: Fen
  amount?: Fen
  cost?: Fen
  billItemExtBody?: { debtClearData?: { balance?: Fen; bonus?: Fen } }
}

/** What the operation is about. Each kind fills in other fields. */
export interface ApprovalContent {
  text?: string
  customer?: Partial<NamedRecord>
  shopId?: Id
  no?: string
  billNo?: string
  bill?: { no?: string; shopId?: Id }
  billBody?: { sourceBillNo?: string; sourceBillId?: Id }
  /** The type of the bill, or the codes of payment types. */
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
  /** The fields up to `afterTimes` are only set if the operation is about a debt. */
  detail?: { itemType?: string; target?: { name?: string; shortName?: string }[]; num?: number; amount?: Fen }
  clearAmount?: Fen
  sumDebt?: Fen
  remainingDebt?: Fen
  times?: number
  afterTimes?: number
  /** The next three fields are only set if the operation is about a payment. */
  outTradeNo?: string
  channel?: string
  billThdPayment?: { isRefund?: YesNo; billNo?: string; billId?: Id; amount?: Fen }[]
  /** The last three fields are only set if the operation is about an order in the online mall. */
  orderItemList?: OrderedItem[]
  actualPay?: Fen
  customerRemark?: Texts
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
  /** The employee who promoted the item, and what they earned. */
  userId?: Id
  userProfit?: Fen
}

/** The request that the server carries out after the approval. */
export interface ApprovalParams {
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
  /** How many wait for a decision, by code. */
  quantityList: { code: string; count: number }[]
}
export const approvalList = shape<ApprovalList>({ list: list(approval), quantityList: list(shape({ code: text, count: number }, {})) }, {})

/** Who decides on a kind of operation. */
export interface ApprovalSetting {
  code: string
  type?: string
  roleCodes?: string[]
}
export const approvalSetting = shape<ApprovalSetting>({ code: text }, { type: text, roleCodes: list(text) })
