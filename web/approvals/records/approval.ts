import { asSent, code, fen, id, list, needed, number, optional, shape, text, time, yesNo, type RecordOf } from '@/core/request/shape'
import { numberOrText, oneOf } from '@/core/request/body'

type ApprovalStatus =
  | 'AUDIT_PENDING'
  | 'AUDIT_FINISHED'
  | 'AUTH_STATUS_SUCCESS'
  | 'AUDIT_REFUSE'
  /** The application expired without a decision. */
  | 'AUDIT_INVALID'
  /** The operation was approved, but the server couldn't carry it out. */
  | 'AUDIT_ERROR'
  | 'ERROR'

export type TextOrList = string | string[]

const partialRecord = shape({ id: optional(id), name: optional(text) })

/** An item of an exchange: "OUT" if the customer returns it, "IN" if the customer receives it. */
export interface ExchangedItem extends RecordOf<typeof exchangedItem> {}
const exchangedItem = shape({
  name: optional(text),
  item: optional(list(shape({ name: text }))),
  isMixed: optional(yesNo),
  swapType: optional(code<'OUT' | 'IN'>),
  num: optional(number),
  isUnLimitTimes: optional(yesNo),
  consumeType: optional(yesNo),
  singleAmount: optional(fen),
  amount: optional(fen),
  cost: optional(fen),
  billItemExtBody: optional(shape({ debtClearData: optional(shape({ balance: optional(fen), bonus: optional(fen) })) })),
})

const debtDetails = shape({
  detail: optional(
    shape({
      itemType: optional(text),
      target: optional(list(shape({ name: optional(text), shortName: optional(text) }))),
      num: optional(number),
      amount: optional(fen),
    }),
  ),
  clearAmount: optional(fen),
  sumDebt: optional(fen),
  remainingDebt: optional(fen),
  times: optional(number),
  afterTimes: optional(number),
})

const paymentDetails = shape({
  /** Transaction number at the payment provider. */
  outTradeNo: optional(text),
  channel: optional(text),
  billThdPayment: optional(
    list(
      shape({
        isRefund: optional(yesNo),
        billNo: optional(text),
        billId: optional(id),
        amount: optional(fen),
      }),
    ),
  ),
})

const orderedItem = shape({
  mallItemName: optional(text),
  mallItemNum: optional(number),
  price: optional(fen),
  actualPay: optional(fen),
  payType: optional(asSent<TextOrList>),
  payTypes: optional(asSent<TextOrList>),
  payChannel: optional(text),
  selfTakeShopId: optional(id),
  /** Id of the employee who promoted the item. `userProfit` is the employee's commission. */
  userId: optional(id),
  userProfit: optional(fen),
})

const orderDetails = shape({
  orderItemList: optional(list(orderedItem)),
  actualPay: optional(fen),
  customerRemark: optional(asSent<TextOrList>),
})

export interface ApprovalContent extends RecordOf<typeof approvalContent> {}
const approvalContent = shape({
  ...debtDetails.fields,
  ...paymentDetails.fields,
  ...orderDetails.fields,
  text: optional(text),
  customer: optional(partialRecord),
  shopId: optional(id),
  no: optional(text),
  billNo: optional(text),
  bill: optional(shape({ no: optional(text), shopId: optional(id) })),
  billBody: optional(shape({ sourceBillNo: optional(text), sourceBillId: optional(id) })),
  /** If a bill is undone, its type. If a payment is refunded, the codes of its payment methods. */
  type: optional(asSent<TextOrList>),
  amount: optional(fen),
  remark: optional(asSent<TextOrList>),
  createTs: optional(time),
  consumeTime: optional(time),
  submitTime: optional(time),
  createUser: optional(partialRecord),
  userName: optional(text),
  department: optional(list(shape({ departmentNo: text }))),
  departmentName: optional(asSent<TextOrList>),
  departmentList: optional(list(text)),
})

const approvalParams = shape({
  id: optional(id),
  customer: optional(partialRecord),
  shopId: optional(id),
  remark: optional(asSent<TextOrList>),
  billBody: optional(
    shape({
      billId: optional(id),
      amount: optional(fen),
      remark: optional(list(text)),
      departmentName: optional(text),
      submitTime: optional(time),
    }),
  ),
  billPaymentList: optional(list(shape({ payTypeName: optional(text), amount: optional(fen) }))),
  purchaseList: optional(
    list(
      shape({
        billItemBody: optional<ExchangedItem>(exchangedItem),
        billUserList: optional(list(shape({ user: optional(partialRecord) }))),
      }),
    ),
  ),
})

/** An employee's application for an operation that needs an approval, such as a refund. */
export interface Approval extends RecordOf<typeof approval> {}
export const approval = shape({
  id,
  /** Code of the operation, such as "LS103". The files in `web/approvals/kinds/` describe the operations. */
  code: text,
  status: code<ApprovalStatus>,
  /** Id of the employee who made the application. */
  userId: optional(id),
  /** "Y" if the operation needed no approval and has already been carried out. */
  isAuto: optional(yesNo),
  createTs: optional(time),
  lastUpdateTs: optional(time),
  remark: optional(asSent<TextOrList>),
  /** Id of the employee who approved or refused the application. `authRemark` is the reason. */
  authUserId: optional(id),
  authRemark: optional(asSent<TextOrList>),
  errorMsg: optional(asSent<TextOrList>),
  content: optional<ApprovalContent>(approvalContent),
  params: optional(approvalParams),
})

export interface ApprovalList extends RecordOf<typeof approvalList> {}
export const approvalList = shape({
  list: list<Approval>(approval),
  /** Number of undecided applications for each kind of operation. */
  quantityList: list(shape({ code: text, count: needed(number) })),
})

export interface ApprovalSetting extends RecordOf<typeof approvalSetting> {}
export const approvalSetting = shape({ code: text, type: optional(text), roleCodes: optional(list(text)) })

export interface Decision extends RecordOf<typeof decision> {}
export const decision = shape({ recordIds: list(numberOrText), optType: oneOf('audit', 'refuse') })
