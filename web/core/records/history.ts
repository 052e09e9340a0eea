import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Hundredths, Id, YesNo } from '../wire'
import { named, type Named } from './named'

/** Says how the customer got the item: as a trial or as a gift. Other values are purchases. */
type Origin = 'TRIAL' | 'BONUS' | 'GOODS_BONUS' | (string & {})

export interface PurchaseRecord {
  id?: Id
  items?: PurchasedItem[] | null
  amount?: Fen
  consumeTime?: EpochMs
}
interface PurchasedItem extends Named {
  itemType?: Origin
  times?: number
  isUnLimitTimes?: YesNo
}
export const purchaseRecord = shape<PurchaseRecord>({}, {
  id: number, items: list(shape<PurchasedItem, Named>({}, { itemType: text, times: number, isUnLimitTimes: text }, named)), amount: number,
  consumeTime: time,
})

interface Swapped {
  property?: Named[] | null
  propertyType?: Origin
  /** Number of units. Negative if the customer returned them. */
  times: number
  isUnLimitTimes?: YesNo
}
const swapped = shape<Swapped>({ times: number }, { property: list(named), propertyType: text, isUnLimitTimes: text })

/** An asset that the customer received as a gift, used or exchanged. */
export interface PropertyRecord {
  billId?: Id
  type?: string
  consumeTime?: EpochMs
  propertyId: Id
  property?: Named[] | null
  propertyType?: Origin
  /** Number of units. Like the amount, it is negative if they were used. */
  times?: number
  isUnLimitTimes?: YesNo
  leaveTimes?: number
  amount?: Fen
  users?: { name: string }[] | null
  /** The items that the customer returned in an exchange. `inProperty` are those received, `consumeFee` is the surcharge. */
  outProperty?: Swapped[] | null
  inProperty?: Swapped[] | null
  consumeFee?: Fen
}
export const propertyRecord = shape<PropertyRecord>({ propertyId: number }, {
  billId: number, type: text, consumeTime: time, property: list(named), propertyType: text, times: number, isUnLimitTimes: text,
  leaveTimes: number, amount: number, users: list(shape({ name: text }, {})), outProperty: list(swapped), inProperty: list(swapped),
  consumeFee: number,
})

export interface PropertyChange {
  type: string
  /** "ROLLBACK" if the change was undone. */
  mode?: 'ROLLBACK' | (string & {})
  times?: number
  timesAfter?: number
  depositTimes?: number
  depositTimesAfter?: number
  isUnLimitTimes?: YesNo
  consumeTime?: EpochMs
  billId?: Id
}
export const propertyChange = shape<PropertyChange>({ type: text }, {
  mode: text, times: number, timesAfter: number, depositTimes: number, depositTimesAfter: number, isUnLimitTimes: text, consumeTime: time,
  billId: number,
})

export interface CardRecord {
  billId?: Id
  cardTypeName?: string
  type: string
  mode?: 'ROLLBACK' | (string & {})
  balance?: Fen
  bonus?: Fen
  balanceAfter?: Fen
  bonusAfter?: Fen
  consumeTime?: EpochMs
}
export const cardRecord = shape<CardRecord>({ type: text }, {
  billId: number, cardTypeName: text, mode: text, balance: number, bonus: number, balanceAfter: number, bonusAfter: number, consumeTime: time,
})

export interface DebtRecord {
  id: Id
  billId?: Id
  detail?: { target?: Named[] | null } | string | null
  type?: string
  transferType?: 'TRANSFER_IN' | (string & {})
  sumDebt?: Fen
  remainingDebt?: Fen
  createTs?: EpochMs
}
export const debtRecord = shape<DebtRecord>({ id: number }, {
  billId: number, detail: asSent, type: text, transferType: text, sumDebt: number, remainingDebt: number, createTs: time,
})

/** A change that reduced a debt: a repayment, a transfer to another shop, or a waiver. */
export interface RepaymentRecord {
  type?: 'CLEAR_DEBT' | 'TRANSFER' | (string & {})
  amount?: Fen
  remainingDebt?: Fen
  status?: string
  createTs?: EpochMs
}
export const repaymentRecord = shape<RepaymentRecord>({}, {
  type: text, amount: number, remainingDebt: number, status: text, createTs: time,
})

/** Bonus points that a customer earned or spent. `relationCustomer` is the friend whose invitation earned them. */
export interface PointRecord {
  type: string
  mode?: 'ROLLBACK' | (string & {})
  point?: Hundredths
  recordTime?: EpochMs
  relationCustomerId?: Id
  sourceCustomerId?: Id
  relationCustomer?: { name: string } | null
}
export const pointRecord = shape<PointRecord>({ type: text }, {
  mode: text, point: number, recordTime: time, relationCustomerId: number, sourceCustomerId: number,
  relationCustomer: shape({ name: text }, {}),
})
