import type { EpochMs, Fen, Id, Texts, YesNo } from '../wire'
import type { Item } from './items'

/** A member's card ("会员卡"). */
export interface CustomerCard {
  id: Id
  customerId: Id
  /** "DELETE_CUSTOMER" when it was put aside with a customer given up as invalid. */
  status: 'NORMAL' | 'DELETED' | 'DELETE_CUSTOMER'
  cardTypeId: Id
  cardType: { id: Id; name: string }
  cardNo: string
  /** What she has paid in, and what she was given. */
  balance: Fen
  bonus: Fen
  /** Percent of the price. */
  serviceDiscount: number
  goodsDiscount: number
  shopId: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  /** It carries the rights of a grade. */
  gradeNo?: string
  /** "DVN" when another system keeps it: nothing can be changed here. */
  cardFrom?: string
  remark?: Texts | null
}

/** What a customer has bought and not used up: a course of a service, or goods that wait for her at the shop. */
export interface CustomerProperty {
  id: Id
  customerId: Id
  type: 'PURCHASE' | 'TRIAL' | 'BONUS'
  propertyName: string
  property: Item[]
  /** Several services that share the times. */
  isMixed: YesNo
  mixedPropertyNo?: string
  isUnLimitTimes: YesNo
  /** Left, and bought. */
  times: number
  timesTotal: number
  /** Goods that wait at the shop, and how many of them. */
  isDeposit: YesNo
  depositTimes?: number
  /** Equal while she hasn't begun with it. */
  num?: number
  canNum?: number
  totalPrice: Fen
  /** What is left of its price. */
  balanceAmount: Fen
  debt: Fen
  /** It was taken over from another system; the price of some is unknown then. */
  initId?: Id
  shopId: Id
  recordBillId: Id
  /** Bought as a part of a package; one purchase of it has one serial. */
  packageId?: Id
  packageName?: string
  packageSerial?: string
  createTs: EpochMs
  lastConsumeTime?: EpochMs
  /** "CONSUME" when its time begins with the first use, and lasts so many months or days. */
  validType?: string
  isValid?: YesNo
  invalidMonths?: number
  invalidDays?: number
  validUpdateTime?: EpochMs
  invalidStartTime?: EpochMs
  invalidTime?: EpochMs
  isFreeze?: YesNo
  freezeStartTime?: EpochMs
  freezeEndTime?: EpochMs
  /** The grade that goods were given for. */
  gradeNo?: string
  remark?: string[] | null
}

/** What a customer's assets are worth, and what she owes. */
export interface CustomerBalance {
  propertyBalance: Fen
  cardBalance: Fen
  bonusBalance: Fen
  debt: Fen
}

/** Which rule gives the holders of a type of card their discounts in some shops. */
export interface DiscountScheme {
  shopIdList: Id[]
  ruleList?: { cardTypeId: Id; discountRuleId: Id }[] | null
}

/** Hundredths: of "折" where the type is "DISCOUNT", else of a yuan. */
export interface Discount {
  type?: string
  value?: number | null
}

export interface TypeDiscount extends Discount {
  typeNo: string
  items?: (Discount & { propertyNo: string })[] | null
}

/** Discounts for services, goods and packages: one for all, others for some. */
export interface DiscountRule {
  id: Id
  propertys?: {
    serviceIsGeneralDiscount?: YesNo
    serviceDiscount?: number
    isItem?: YesNo
    service?: TypeDiscount[] | null
    goodsIsGeneralDiscount?: YesNo
    goodsDiscount?: number
    isGoods?: YesNo
    goods?: TypeDiscount[] | null
    packIsGeneralDiscount?: YesNo
    packDiscount?: number
    isPack?: YesNo
    packs?: (Discount & { propertyNo: string })[] | null
  }
}
