import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo } from '../wire'
import { namedRecord, type NamedRecord } from './named'

/** Where and how a coupon can be used. An empty list means no restriction. */
export interface CouponRule {
  /** A fixed amount, a random one between two limits, or a discount. */
  type: 'MONEY' | 'RANDOM' | 'DISCOUNT'
  /** Fen; for a discount hundredths of "折": 850 is 8.5折. */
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

/** A coupon that the merchant offers. */
export interface Coupon extends NamedRecord, CouponRule {
  /** Valid for some days after the customer receives it, or between two dates. */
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

/** Several coupons that are given together ("组合券"). */
export interface CouponPack extends NamedRecord {
  isAllowSend?: YesNo
  coupons?: { couponId: Id; num: number }[]
}
export const couponPack = shape<CouponPack, NamedRecord>({}, {
  isAllowSend: text, coupons: list(shape({ couponId: number, num: number }, {})),
}, namedRecord)

/** A coupon that a customer has received. */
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
