import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import { named, type Named } from './named'

/** How the customer got it: as a trial, as a gift, or by purchase. */
type Origin = 'TRIAL' | 'BONUS' | 'GOODS_BONUS' | (string & {})

/** A purchase. */
export interface PurchaseRecord {
  /** The bill's id. */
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
  /** Negative for what was returned. */
  times: number
  isUnLimitTimes?: YesNo
}
const swapped = shape<Swapped>({ times: number }, { property: list(named), propertyType: text, isUnLimitTimes: text })

/** Something that was given to the customer, used or exchanged. */
export interface PropertyRecord {
  billId?: Id
  type?: string
  consumeTime?: EpochMs
  /** Id of the `CustomerProperty`. */
  propertyId: Id
  property?: Named[] | null
  propertyType?: Origin
  /** Negative, like the amount, for what was used. */
  times?: number
  isUnLimitTimes?: YesNo
  leaveTimes?: number
  amount?: Fen
  users?: { name: string }[] | null
  /** For exchanges: what was returned, what was received, and the surcharge. */
  outProperty?: Swapped[] | null
  inProperty?: Swapped[] | null
  consumeFee?: Fen
}
export const propertyRecord = shape<PropertyRecord>({ propertyId: number }, {
  billId: number, type: text, consumeTime: time, property: list(named), propertyType: text, times: number, isUnLimitTimes: text,
  leaveTimes: number, amount: number, users: list(shape({ name: text }, {})), outProperty: list(swapped), inProperty: list(swapped),
  consumeFee: number,
})

/** A change of one of the customer's assets. */
export interface PropertyChange {
  type: string
  /** "ROLLBACK" if it was undone. */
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

/** A change of a card's balance. */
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

/** A debt. */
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

/** A repayment, transfer or waiver of a debt. */
export interface RepaymentRecord {
  type?: 'CLEAR_DEBT' | 'TRANSFER' | (string & {})
  amount?: Fen
  remainingDebt?: Fen
  /** "DELETED" if it was revoked. */
  status?: string
  createTs?: EpochMs
}
export const repaymentRecord = shape<RepaymentRecord>({}, {
  type: text, amount: number, remainingDebt: number, status: text, createTs: time,
})

/** Points earned or spent, some of them through another customer. */
export interface PointRecord {
  type: string
  mode?: 'ROLLBACK' | (string & {})
  /** In hundredths. */
  point?: number
  recordTime?: EpochMs
  relationCustomerId?: Id
  sourceCustomerId?: Id
  relationCustomer?: { name: string } | null
}
export const pointRecord = shape<PointRecord>({ type: text }, {
  mode: text, point: number, recordTime: time, relationCustomerId: number, sourceCustomerId: number,
  relationCustomer: shape({ name: text }, {}),
})
