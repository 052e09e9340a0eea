import type { EpochMs, Fen, Id, YesNo } from '../wire'

interface Named {
  name: string
  shortName?: string
}

/** Where it came from: tried, given, or bought. */
type Origin = 'TRIAL' | 'BONUS' | 'GOODS_BONUS' | (string & {})

/** Something a customer has bought. */
export interface PurchaseRecord {
  /** Its bill's. */
  id?: Id
  items?: (Named & { itemType?: Origin; times?: number; isUnLimitTimes?: YesNo })[] | null
  amount?: Fen
  consumeTime?: EpochMs
}

interface Swapped {
  property?: Named[] | null
  propertyType?: Origin
  /** Below 0 for what was given back. */
  times: number
  isUnLimitTimes?: YesNo
}

/** Something given to her, used by her, or exchanged. */
export interface PropertyRecord {
  billId?: Id
  type?: string
  consumeTime?: EpochMs
  /** The `CustomerProperty`. */
  propertyId: Id
  property?: Named[] | null
  propertyType?: Origin
  /** Below 0, like the amount, for what was used. */
  times?: number
  isUnLimitTimes?: YesNo
  leaveTimes?: number
  amount?: Fen
  users?: { name: string }[] | null
  /** Of an exchange: what went, what came, and what she paid for it. */
  outProperty?: Swapped[] | null
  inProperty?: Swapped[] | null
  consumeFee?: Fen
}

/** One change of one asset. */
export interface PropertyChange {
  type: string
  /** Undone. */
  mode?: 'ROLLBACK' | (string & {})
  times?: number
  timesAfter?: number
  depositTimes?: number
  depositTimesAfter?: number
  isUnLimitTimes?: YesNo
  consumeTime?: EpochMs
  billId?: Id
}

/** A change of the money on a card. */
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

/** What a customer was left owing. */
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

export interface RepaymentRecord {
  type?: 'CLEAR_DEBT' | 'TRANSFER' | (string & {})
  amount?: Fen
  remainingDebt?: Fen
  /** "DELETED" when it was revoked. */
  status?: string
  createTs?: EpochMs
}

/** Points won or spent, some of them through a friend. */
export interface PointRecord {
  type: string
  mode?: 'ROLLBACK' | (string & {})
  /** Hundredths. */
  point?: number
  recordTime?: EpochMs
  relationCustomerId?: Id
  sourceCustomerId?: Id
  relationCustomer?: { name: string } | null
}
