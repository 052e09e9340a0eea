import { code, fen, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { idOrEmpty, oneOf } from '../request/body'
import { namedRecord } from './named'

/** The value of a coupon and the conditions for using it. An empty list means that there is no restriction. */
export interface CouponRule extends RecordOf<typeof couponRule> {}
const couponRule = shape({
  /** "MONEY" is a fixed amount, "RANDOM" an amount between `randomMin` and `randomMax`, "DISCOUNT" a discount. */
  type: code<'MONEY' | 'RANDOM' | 'DISCOUNT'>,
  /** Value of the coupon in fen. For a discount, 850 is "8.5折" (15% off). */
  amount: optional(fen),
  randomMin: optional(fen),
  randomMax: optional(fen),
  isEnableMall: optional(yesNo),
  isEnableOrderAmount: optional(yesNo),
  orderAmount: optional(fen),
  isEnableMallItem: optional(yesNo),
  mallItems: optional(list(id)),
  isNotAllowCard: optional(yesNo),
  isEnableShop: optional(yesNo),
  isEnableConsumeAmount: optional(yesNo),
  consumeAmount: optional(fen),
  isEnableItem: optional(yesNo),
  shopItems: optional(list(text)),
  isEnableGoods: optional(yesNo),
  shopGoods: optional(list(text)),
  isEnablePackages: optional(yesNo),
  shopPackages: optional(list(text)),
  allowStages: optional(list(text)),
  allowShops: optional(list(id)),
  cardRuleType: optional(code<'DISCOUNT_FIRST' | 'DEDUCTION_FIRST'>),
  isRuleCardDiscount: optional(yesNo),
  isAllowSend: optional(yesNo),
  isNotRepeat: optional(yesNo),
  isOwnUse: optional(yesNo),
})

export interface Coupon extends RecordOf<typeof coupon> {}
export const coupon = shape({
  ...namedRecord.fields,
  /** "RELATIVE" if the coupon is valid for some days after the customer receives it, "FIXED" if between two dates. */
  validType: code<'RELATIVE' | 'FIXED'>,
  validDays: optional(number),
  effectiveDays: optional(number),
  invalidStartTime: optional(time),
  invalidEndTime: optional(time),
  ...couponRule.fields,
})

export interface CouponPack extends RecordOf<typeof couponPack> {}
export const couponPack = shape({
  ...namedRecord.fields,
  isAllowSend: optional(yesNo),
  coupons: optional(list(shape({ couponId: id, num: optional(number) }))),
})

export interface CouponGift extends RecordOf<typeof couponGift> {}
export const couponGift = shape({
  customerId: id,
  optType: oneOf('SEND'),
  coupons: list(shape({ coupon, num: needed(number), couponPackId: optional(id) })),
  toWxId: optional(text),
  schemeUrl: optional(text),
  shopWechatId: optional(idOrEmpty),
  shopId: optional(id),
})

export interface CustomerCoupon extends RecordOf<typeof customerCoupon> {}
const customerCoupon = shape({
  id,
  customerId: optional(id),
  couponName: text,
  type: code<CouponRule['type']>,
  amount: optional(fen),
  status: code<'UN_USE' | 'USED' | 'DELETED' | 'EXPIRED'>,
  createTs: optional(time),
  invalidStartTime: optional(time),
  invalidEndTime: optional(time),
  couponRule: coupon,
})

export interface CustomerCoupons extends RecordOf<typeof customerCoupons> {}
export const customerCoupons = shape({
  list: nullable(list<CustomerCoupon>(customerCoupon)),
  totalNum: optional(number),
  useNum: optional(number),
})
