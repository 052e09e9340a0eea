import { asSent, code, fen, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { named, type Named } from './named'

/** Says how the customer got the item: as a trial or as a gift. Other values are purchases. */
type Origin = 'TRIAL' | 'BONUS' | 'GOODS_BONUS' | (string & {})

export interface PurchaseRecord extends RecordOf<typeof purchaseRecord> {}
export const purchaseRecord = shape({
  id: optional(id),
  items: nullable(
    list(
      shape({
        ...named.fields,
        itemType: optional(code<Origin>),
        times: optional(number),
        isUnLimitTimes: optional(yesNo),
      }),
    ),
  ),
  amount: optional(fen),
  consumeTime: optional(time),
})

const swapped = shape({
  property: nullable(list<Named>(named)),
  propertyType: optional(code<Origin>),
  /** Number of units. Negative if the customer returned them. */
  times: optional(number),
  isUnLimitTimes: optional(yesNo),
})

/** An asset that the customer received as a gift, used or exchanged. */
export interface PropertyRecord extends RecordOf<typeof propertyRecord> {}
export const propertyRecord = shape({
  billId: optional(id),
  type: optional(text),
  consumeTime: optional(time),
  propertyId: optional(id),
  property: nullable(list<Named>(named)),
  propertyType: optional(code<Origin>),
  /** Number of units. Like the amount, it is negative if they were used. */
  times: optional(number),
  isUnLimitTimes: optional(yesNo),
  leaveTimes: optional(number),
  amount: optional(fen),
  users: nullable(list(shape({ name: text }))),
  /** The items that the customer returned in an exchange. `inProperty` are those received, `consumeFee` is the surcharge. */
  outProperty: nullable(list(swapped)),
  inProperty: nullable(list(swapped)),
  consumeFee: optional(fen),
})

export interface PropertyChange extends RecordOf<typeof propertyChange> {}
export const propertyChange = shape({
  type: text,
  /** "ROLLBACK" if the change was undone. */
  mode: optional(code<'ROLLBACK' | (string & {})>),
  times: optional(number),
  timesAfter: optional(number),
  depositTimes: optional(number),
  depositTimesAfter: optional(number),
  isUnLimitTimes: optional(yesNo),
  consumeTime: optional(time),
  billId: optional(id),
})

export interface CardRecord extends RecordOf<typeof cardRecord> {}
export const cardRecord = shape({
  billId: optional(id),
  cardTypeName: optional(text),
  type: text,
  mode: optional(code<'ROLLBACK' | (string & {})>),
  balance: optional(fen),
  bonus: optional(fen),
  balanceAfter: optional(fen),
  bonusAfter: optional(fen),
  consumeTime: optional(time),
})

export interface DebtRecord extends RecordOf<typeof debtRecord> {}
export const debtRecord = shape({
  id,
  billId: optional(id),
  detail: nullable(asSent<{ target?: Named[] | null } | string>),
  type: optional(text),
  transferType: optional(code<'TRANSFER_IN' | (string & {})>),
  sumDebt: optional(fen),
  remainingDebt: optional(fen),
  createTs: optional(time),
})

/** A change that reduced a debt: a repayment, a transfer to another shop, or a waiver. */
export interface RepaymentRecord extends RecordOf<typeof repaymentRecord> {}
export const repaymentRecord = shape({
  type: optional(code<'CLEAR_DEBT' | 'TRANSFER' | (string & {})>),
  amount: optional(fen),
  remainingDebt: optional(fen),
  status: optional(text),
  createTs: optional(time),
})

/** Bonus points that a customer earned or spent. `relationCustomer` is the friend whose invitation earned them. */
export interface PointRecord extends RecordOf<typeof pointRecord> {}
export const pointRecord = shape({
  type: text,
  mode: optional(code<'ROLLBACK' | (string & {})>),
  point: optional(number),
  recordTime: optional(time),
  relationCustomerId: optional(id),
  sourceCustomerId: optional(id),
  relationCustomer: nullable(shape({ name: text })),
})
