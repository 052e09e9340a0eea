import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, Texts, YesNo } from '../wire'
import { item, type Item } from './items'
import { namedRecord } from './named'

/** A membership card ("会员卡"). */
export interface CustomerCard {
  id: Id
  customerId: Id
  /** "DELETE_CUSTOMER" if it was deactivated because the customer was marked as invalid. */
  status: 'NORMAL' | 'DELETED' | 'DELETE_CUSTOMER'
  cardTypeId: Id
  cardType: { id: Id; name: string }
  cardNo: string
  /** What the customer has paid in, and what the salon added as a gift. */
  balance: Fen
  bonus: Fen
  /** Percent of the price. */
  serviceDiscount: number
  goodsDiscount: number
  shopId: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  /** The membership grade that the card grants. */
  gradeNo?: string
  /** "DVN" if another system manages the card: it can't be changed here. */
  cardFrom?: string
  remark?: Texts | null
}
export const customerCard = shape<CustomerCard>(
  {
    id: number, customerId: number, status: text, cardTypeId: number, cardType: namedRecord, cardNo: text, balance: number, bonus: number,
    serviceDiscount: number, goodsDiscount: number, shopId: number, createTs: time,
  },
  { invalidTime: time, gradeNo: text, cardFrom: text, remark: asSent },
)

/** Something a customer has paid for and not used up: a course of a service, or products stored at the shop. */
export interface CustomerProperty {
  id: Id
  customerId: Id
  type: 'PURCHASE' | 'TRIAL' | 'BONUS'
  propertyName: string
  property: Item[]
  /** Several services share the number of uses. */
  isMixed: YesNo
  mixedPropertyNo?: string
  isUnLimitTimes: YesNo
  /** Uses that are left, and that were bought. */
  times: number
  timesTotal: number
  /** Whether these are products that the shop stores for the customer. */
  isDeposit: YesNo
  depositTimes?: number
  /** Equal until the first use. */
  num?: number
  canNum?: number
  totalPrice: Fen
  /** The part of the price that isn't used up. */
  balanceAmount: Fen
  debt: Fen
  /** Set if it was imported from another system; the price may then be unknown. */
  initId?: Id
  shopId: Id
  recordBillId: Id
  /** Set if it was bought as part of a package; `packageSerial` identifies that purchase. */
  packageId?: Id
  packageName?: string
  packageSerial?: string
  createTs: EpochMs
  lastConsumeTime?: EpochMs
  /** "CONSUME" if the validity period, in months or days, starts with the first use. */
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
  /** The membership grade for which it was given. */
  gradeNo?: string
  remark?: string[] | null
}
export const customerProperty = shape<CustomerProperty>(
  {
    id: number, customerId: number, type: text, propertyName: text, property: list(item), isMixed: text, isUnLimitTimes: text,
    times: number, timesTotal: number, isDeposit: text, totalPrice: number, balanceAmount: number, debt: number, shopId: number,
    recordBillId: number, createTs: time,
  },
  {
    mixedPropertyNo: text, depositTimes: number, num: number, canNum: number, initId: number, packageId: number, packageName: text,
    packageSerial: text, lastConsumeTime: time, validType: text, isValid: text, invalidMonths: number, invalidDays: number,
    validUpdateTime: time, invalidStartTime: time, invalidTime: time, isFreeze: text, freezeStartTime: time, freezeEndTime: time,
    gradeNo: text, remark: list(text),
  },
)

/** What a customer's assets are worth, and what the customer owes. */
export interface CustomerBalance {
  propertyBalance: Fen
  cardBalance: Fen
  bonusBalance: Fen
  debt: Fen
}
export const customerBalance = shape<CustomerBalance>(
  { propertyBalance: number, cardBalance: number, bonusBalance: number, debt: number }, {},
)

/** The rules that determine the discounts of each card type in some shops. */
export interface DiscountScheme {
  shopIdList: Id[]
  ruleList?: { cardTypeId: Id; discountRuleId: Id }[] | null
}

/** In hundredths: 850 is "8.5折" if the type is "DISCOUNT", otherwise ¥8.50. */
export interface Discount {
  type?: string
  value?: number | null
}

export interface TypeDiscount extends Discount {
  typeNo: string
  items?: (Discount & { propertyNo: string })[] | null
}

/** Discounts for services, products and packages: a general one, or one per type or item. */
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
