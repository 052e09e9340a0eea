import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, Texts, YesNo } from '../wire'
import { item, type Item } from './items'
import { namedRecord } from './named'

/** A customer's membership card, which the customer tops up and pays with. */
export interface CustomerCard {
  id: Id
  customerId: Id
  /** "DELETE_CUSTOMER" if the card was deactivated because the customer was marked as invalid. */
  status: 'NORMAL' | 'DELETED' | 'DELETE_CUSTOMER'
  cardTypeId: Id
  cardType: { id: Id; name: string }
  cardNo: string
  /** Money on the card: `balance` was paid in by the customer, `bonus` was given by the salon. */
  balance: Fen
  bonus: Fen
  /** Price to pay with the card, in percent of the list price: 85 is a discount of 15%. */
  serviceDiscount: number
  goodsDiscount: number
  shopId: Id
  createTs: EpochMs
  invalidTime?: EpochMs
  gradeNo?: string
  /** "DVN" if the card belongs to a partner's system. Such cards can't be changed in the app. */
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

/** Services or products that a customer has paid for and can still use, such as 10 massages. */
export interface CustomerProperty {
  id: Id
  customerId: Id
  type: 'PURCHASE' | 'TRIAL' | 'BONUS'
  propertyName: string
  property: Item[]
  /** "Y" if `times` counts the uses of several services together. */
  isMixed: YesNo
  mixedPropertyNo?: string
  isUnLimitTimes: YesNo
  /** Number of uses left. `timesTotal` is the number that was bought. */
  times: number
  timesTotal: number
  isDeposit: YesNo
  depositTimes?: number
  /** Number of units bought. `canNum` is smaller as soon as the customer has used something. */
  num?: number
  canNum?: number
  totalPrice: Fen
  /** Value of the uses that are left. */
  balanceAmount: Fen
  debt: Fen
  /** Id of the import. Only set if the asset comes from another system. Its price may be unknown then. */
  initId?: Id
  shopId: Id
  recordBillId: Id
  /** Id of the package that the asset was bought with. `packageSerial` identifies the purchase of the package. */
  packageId?: Id
  packageName?: string
  packageSerial?: string
  createTs: EpochMs
  lastConsumeTime?: EpochMs
  /** "CONSUME" if the validity period (`invalidMonths` or `invalidDays`) starts with the first use. */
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

export interface CustomerBalance {
  propertyBalance: Fen
  cardBalance: Fen
  bonusBalance: Fen
  debt: Fen
}
export const customerBalance = shape<CustomerBalance>(
  { propertyBalance: number, cardBalance: number, bonusBalance: number, debt: number }, {},
)

/** Assigns a discount rule to each card type, for some shops. */
export interface DiscountScheme {
  shopIdList: Id[]
  ruleList?: { cardTypeId: Id; discountRuleId: Id }[] | null
}

/** A discount in hundredths. With the type "DISCOUNT", 850 is "8.5折" (15% off); otherwise 850 is ¥8.50 off. */
export interface Discount {
  type?: string
  value?: number | null
}

export interface TypeDiscount extends Discount {
  typeNo: string
  items?: (Discount & { propertyNo: string })[] | null
}

/** The discounts for services, products and packages: one for all of them, or one for each type or item. */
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
