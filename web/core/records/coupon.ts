import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import { namedRecord, type NamedRecord } from './named'

/** The value of a coupon and the conditions for using it. An empty list means that there is no restriction. */
export interface CouponRule {
  /** "MONEY" is a fixed amount, "RANDOM" an amount between `randomMin` and `randomMax`, "DISCOUNT" a discount. */
  type: 'MONEY' | 'RANDOM' | 'DISCOUNT'
  /** Value of the coupon in fen. For a discount, 850 is "8.5折" (15% off). */
  amount?: Fen
  randomMin?: Fen
  randomMax?: Fen
  isEnableMall?: YesNo
  isEnableOrderAmount?: YesNo
  orderAmount?: Fen
  isEnableMallItem?: YesNo
  mallItems?: Id[]
  isNotAllowCard?: YesNo
  isEnableShop?: YesNo
  isEnableConsumeAmount?: YesNo
  consumeAmount?: Fen
  isEnableItem?: YesNo
  shopItems?: string[]
  isEnableGoods?: YesNo
  shopGoods?: string[]
  isEnablePackages?: YesNo
  shopPackages?: string[]
  allowStages?: string[]
  allowShops?: Id[]
  cardRuleType?: 'DISCOUNT_FIRST' | 'DEDUCTION_FIRST'
  isRuleCardDiscount?: YesNo
  isAllowSend?: YesNo
  isNotRepeat?: YesNo
  isOwnUse?: YesNo
}

export interface Coupon extends NamedRecord, CouponRule {
  /** "RELATIVE" if the coupon is valid for some days after the customer receives it, "FIXED" if between two dates. */
  validType: 'RELATIVE' | 'FIXED'
  validDays?: number
  effectiveDays?: number
  invalidStartTime?: EpochMs
  invalidEndTime?: EpochMs
}
export const coupon = shape<Coupon, NamedRecord>({ type: text, validType: text }, {
  amount: number, randomMin: number, randomMax: number, isEnableMall: text, isEnableOrderAmount: text, orderAmount: number,
  isEnableMallItem: text, mallItems: list(number), isNotAllowCard: text, isEnableShop: text, isEnableConsumeAmount: text,
  consumeAmount: number, isEnableItem: text, shopItems: list(text), isEnableGoods: text, shopGoods: list(text), isEnablePackages: text,
  shopPackages: list(text), allowStages: list(text), allowShops: list(number), cardRuleType: text, isRuleCardDiscount: text,
  isAllowSend: text, isNotRepeat: text, isOwnUse: text, validDays: number, effectiveDays: number, invalidStartTime: time,
  invalidEndTime: time,
}, namedRecord)

/** Several coupons that are given to a customer together. */
export interface CouponPack extends NamedRecord {
  isAllowSend?: YesNo
  coupons?: { couponId: Id; num: number }[]
}
export const couponPack = shape<CouponPack, NamedRecord>({}, {
  isAllowSend: text, coupons: list(shape({ couponId: number, num: number }, {})),
}, namedRecord)

export interface CustomerCoupon {
  id: Id
  customerId: Id
  couponName: string
  type: CouponRule['type']
  amount?: Fen
  status: 'UN_USE' | 'USED' | 'DELETED' | 'EXPIRED'
  createTs: EpochMs
  invalidStartTime: EpochMs
  invalidEndTime: EpochMs
  couponRule: Coupon
}
const customerCoupon = shape<CustomerCoupon>({
  id: number, customerId: number, couponName: text, type: text, status: text, createTs: time, invalidStartTime: time, invalidEndTime: time,
  couponRule: coupon,
}, { amount: number })

export interface CustomerCoupons {
  list?: CustomerCoupon[] | null
  totalNum?: number
  useNum?: number
}
export const customerCoupons = shape<CustomerCoupons>({}, { list: list(customerCoupon), totalNum: number, useNum: number })
