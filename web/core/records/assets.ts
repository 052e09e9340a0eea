import { asSent, code, fen, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { oneOf, texts } from '../request/body'
import type { Texts } from '../wire'
import { item, type Item } from './items'
import { namedRecord } from './named'

/** A customer's membership card, which the customer tops up and pays with. */
export interface CustomerCard extends RecordOf<typeof customerCard> {}
export const customerCard = shape({
  id,
  customerId: optional(id),
  /** "DELETE_CUSTOMER" if the card was deactivated because the customer was marked as invalid. */
  status: code<'NORMAL' | 'DELETED' | 'DELETE_CUSTOMER'>,
  cardTypeId: optional(id),
  cardType: namedRecord,
  cardNo: text,
  /** Money on the card: `balance` was paid in by the customer, `bonus` was given by the salon. */
  balance: optional(fen),
  bonus: optional(fen),
  /** Price to pay with the card, in percent of the list price: 85 is a discount of 15%. */
  serviceDiscount: optional(number),
  goodsDiscount: optional(number),
  shopId: optional(id),
  createTs: optional(time),
  invalidTime: optional(time),
  gradeNo: optional(text),
  /** "DVN" if the card belongs to a partner's system. Such cards can't be changed in the app. */
  cardFrom: optional(text),
  remark: nullable(asSent<Texts>),
})

/** A changed remark of a membership card, or the status "NORMAL" to restore a deleted card. */
export interface CardChange extends RecordOf<typeof cardChange> {}
export const cardChange = shape({ id, status: optional(oneOf('NORMAL')), remark: nullable(texts) })

/** Services or products that a customer has paid for and can still use, such as 10 massages. */
export interface CustomerProperty extends RecordOf<typeof customerProperty> {}
export const customerProperty = shape({
  id,
  customerId: optional(id),
  type: code<'PURCHASE' | 'TRIAL' | 'BONUS'>,
  propertyName: text,
  property: list<Item>(item),
  /** "Y" if `times` counts the uses of several services together. */
  isMixed: yesNo,
  mixedPropertyNo: optional(text),
  isUnLimitTimes: yesNo,
  /** Number of uses left. `timesTotal` is the number that was bought. */
  times: optional(number),
  timesTotal: optional(number),
  isDeposit: yesNo,
  depositTimes: optional(number),
  /** Number of units bought. `canNum` is smaller as soon as the customer has used something. */
  num: optional(number),
  canNum: optional(number),
  totalPrice: optional(fen),
  /** Value of the uses that are left. */
  balanceAmount: optional(fen),
  debt: optional(fen),
  /** Id of the import, if the asset was imported from another system. The price of such an asset may be unknown. */
  initId: optional(id),
  shopId: optional(id),
  recordBillId: optional(id),
  /** Id of the package that the asset was bought with. `packageSerial` identifies the purchase of the package. */
  packageId: optional(id),
  packageName: optional(text),
  packageSerial: optional(text),
  createTs: optional(time),
  lastConsumeTime: optional(time),
  /** "CONSUME" if the validity period (`invalidMonths` or `invalidDays`) starts with the first use. */
  validType: optional(text),
  isValid: optional(yesNo),
  invalidMonths: optional(number),
  invalidDays: optional(number),
  validUpdateTime: optional(time),
  invalidStartTime: optional(time),
  invalidTime: optional(time),
  isFreeze: optional(yesNo),
  freezeStartTime: optional(time),
  freezeEndTime: optional(time),
  gradeNo: optional(text),
  remark: nullable(list(text)),
})

export interface AssetChange extends RecordOf<typeof assetChange> {}
export const assetChange = shape({ id, remark: nullable(list(text)), optType: oneOf('editRemark') })

export interface CustomerBalance extends RecordOf<typeof customerBalance> {}
export const customerBalance = shape({
  propertyBalance: optional(fen),
  cardBalance: optional(fen),
  bonusBalance: optional(fen),
  debt: optional(fen),
})

export interface DiscountScheme extends RecordOf<typeof discountScheme> {}
export const discountScheme = shape({
  shopIdList: list(id),
  ruleList: nullable(list(shape({ cardTypeId: id, discountRuleId: id }))),
})

/** A discount in hundredths. With the type "DISCOUNT", 850 is "8.5折" (15% off); otherwise 850 is ¥8.50 off. */
export interface Discount extends RecordOf<typeof discount> {}
export const discount = shape({ type: optional(text), value: nullable(number) })

const itemDiscount = shape({ ...discount.fields, propertyNo: text })

export interface TypeDiscount extends RecordOf<typeof typeDiscount> {}
export const typeDiscount = shape({
  ...discount.fields,
  typeNo: text,
  items: nullable(list(itemDiscount)),
})

/** The discounts for services, products and packages: a single discount, or a discount for each type or item. */
export interface DiscountRule extends RecordOf<typeof discountRule> {}
export const discountRule = shape({
  id,
  propertys: optional(
    shape({
      serviceIsGeneralDiscount: optional(yesNo),
      serviceDiscount: optional(number),
      isItem: optional(yesNo),
      service: nullable(list<TypeDiscount>(typeDiscount)),
      goodsIsGeneralDiscount: optional(yesNo),
      goodsDiscount: optional(number),
      isGoods: optional(yesNo),
      goods: nullable(list<TypeDiscount>(typeDiscount)),
      packIsGeneralDiscount: optional(yesNo),
      packDiscount: optional(number),
      isPack: optional(yesNo),
      packs: nullable(list(itemDiscount)),
    }),
  ),
})
