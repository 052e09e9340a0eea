import { asSent, code, fen, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { PositionNo } from './staff'

const billCustomer = shape({
  id: optional(id),
  name: text,
  mobile: optional(text),
  gender: optional(code<'F' | 'M'>),
  avatar: optional(text),
  shopId: optional(id),
  /** Staff number of the customer's adviser. `distributionSubUserNo` is that of the beautician. */
  distributionUserNo: optional(text),
  distributionSubUserNo: optional(text),
  stage: optional(text),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
})

export interface BillCard extends RecordOf<typeof billCard> {}
const billCard = shape({
  cardTypeName: optional(text),
  cardNo: optional(text),
  balance: optional(fen),
  bonus: optional(fen),
  /** Discount in tenths: 85 is "8.5折" (15% off). */
  serviceDiscount: optional(number),
  goodsDiscount: optional(number),
})

export interface BillPayment extends RecordOf<typeof billPayment> {}
const billPayment = shape({
  /** Code of the payment method. With "CARD", "BONUS", "DEBT", "DEBT_TRANSFER" and "DEBT_CLEAR", no money is paid. */
  payType: text,
  payTypeName: text,
  amount: optional(fen),
  status: optional(code<'CANCEL'>),
  isRepayment: optional(yesNo),
  isFill: optional(yesNo),
  consumeTime: optional(time),
})

export interface BillStaffShare extends RecordOf<typeof billStaffShare> {}
const billStaffShare = shape({
  userNo: text,
  userName: text,
  userShopId: optional(id),
  positionNo: optional(code<PositionNo>),
  /** "Y" if the customer asked for this employee. */
  appoint: optional(yesNo),
})

export interface BillExtension extends RecordOf<typeof billExtension> {}
const billExtension = shape({
  /** "N" for the payment on the day of the sale, "Y" for a later repayment of the debt. */
  isRepayment: yesNo,
  debtState: optional(code<'TRANSFER_OUT' | 'CLEAR'>),
  billPaymentList: list<BillPayment>(billPayment),
  billUserList: list<BillStaffShare>(billStaffShare),
  lastUpdateTs: optional(time),
  lastUpdateUser: optional(shape({ name: text })),
  /** Id of the shop that took over the debt. Missing for head office. */
  targetShopId: nullable(id),
})

export interface BillLine extends RecordOf<typeof billLine> {}
const billLine = shape({
  item: list(shape({ id, name: text, bonusAmount: optional(fen) })),
  num: optional(number),
  amount: optional(fen),
  itemType: optional(code<'BONUS' | 'GOODS_BONUS' | 'TRIAL'>),
  isUnLimitTimes: optional(yesNo),
  /** In an exchange, "OUT" is an item that the customer returned, "IN" an item that the customer received. */
  swapType: optional(code<'OUT' | 'IN'>),
  billExtList: optional(list<BillExtension>(billExtension)),
  billUserList: optional(list<BillStaffShare>(billStaffShare)),
  ext: optional(asSent<{ upgradeCardType?: { cardTypeName: string }; refundCard?: { type: string } }>),
})

/** The effect of a bill on the KPIs of a department or an employee. Counts are in hundredths. */
export interface BillKpiRow extends RecordOf<typeof billKpiRow> {}
const billKpiRow = shape({
  departmentNo: optional(text),
  departmentName: optional(text),
  userId: optional(id),
  userNo: optional(text),
  userName: optional(text),
  userShopId: optional(id),
  positionNo: optional(code<PositionNo>),
  cash: optional(fen),
  consume: optional(fen),
  card: optional(fen),
  customerCount: optional(number),
  customerTimes: optional(number),
  customerDevelop: optional(number),
  customerHold: optional(number),
  propertyCount: optional(number),
})

export interface Bill extends RecordOf<typeof bill> {}
export const bill = shape({
  /** Number of the bill. It begins with "Z" if the bill takes over a debt from another shop. */
  no: text,
  type: code<'CONSUME' | 'CARD_PURCHASE' | 'CARD_RECHARGE' | 'REFUND_CARD'>,
  status: code<'NORMAL' | 'HISTORY' | 'CANCEL'>,
  /** "Y" if the bill was entered on a later day. The day of the purchase is in `consumeTime`. */
  isFill: optional(yesNo),
  /** "Y" for an exchange or, if the type is "CARD_RECHARGE", for a partial refund of a card. */
  isSwap: optional(yesNo),
  /** "Y" if employees of another shop helped to serve the customer. */
  isHelp: optional(yesNo),
  amount: optional(fen),
  shopId: optional(id),
  submitTime: optional(time),
  settledTime: optional(time),
  consumeTime: optional(time),
  lastUpdateUser: optional(shape({ name: text })),
  /** Numbers of the departments. Older bills have `departmentName` instead. */
  departmentList: optional(list(text)),
  departmentName: optional(text),
  groupList: optional(list(text)),
  groupName: optional(text),
  remark: optional(list(text)),
  sign: optional(text),
  customer: optional(billCustomer),
  customerCard: optional<BillCard>(billCard),
  billPaymentList: list<BillPayment>(billPayment),
  purchaseList: list<BillLine>(billLine),
  consumeList: list<BillLine>(billLine),
  billUserKpiList: list<BillKpiRow>(billKpiRow),
  billDepartmentKpiList: list<BillKpiRow>(billKpiRow),
})
