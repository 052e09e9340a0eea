import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { Item } from './items'

export interface CustomerCard {
  id: Id
  customerId: Id
  status: 'NORMAL' | 'DELETED' | 'DELETE_CUSTOMER'
  cardTypeId: Id
  cardType: { id: Id; name: string }
  cardNo: string
  balance: Fen
  bonus: Fen
  /** Percent of the price. */
  serviceDiscount: number
  goodsDiscount: number
  shopId: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  remark: string[]
}

/** What a customer has bought and not used up: a course of a service. */
export interface CustomerProperty {
  id: Id
  customerId: Id
  type: 'PURCHASE' | 'TRIAL' | 'BONUS'
  propertyName: string
  property: Item[]
  isMixed: YesNo
  isDeposit: YesNo
  isUnLimitTimes: YesNo
  times: number
  timesTotal: number
  totalPrice: Fen
  balanceAmount: Fen
  debt: Fen
  shopId: Id
  recordBillId: Id
  /** Bought as a part of a package. */
  packageId?: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  lastConsumeTime?: EpochMs
  remark: string[]
}
