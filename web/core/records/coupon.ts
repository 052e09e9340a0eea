import type { EpochMs, Fen, Id, YesNo } from '../wire'
import type { Person } from './staff'

/** Where and how a coupon can be used. An empty list of what it is limited to means all there is. */
export interface CouponRule {
  /** An amount, a random one between two, or a share of the price. */
  type: 'MONEY' | 'RANDOM' | 'DISCOUNT'
  /** Fen; of a discount the price's share in hundredths of a tenth: 850 is 8.5折. */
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

/** A coupon the merchant gives away. */
export interface Coupon extends Person, CouponRule {
  /** Counted from the day the customer gets it, or between two dates. */
  validType: 'RELATIVE' | 'FIXED'
  validDays?: number
  effectiveDays?: number
  invalidStartTime?: EpochMs
  invalidEndTime?: EpochMs
}

/** Several coupons that are given as one ("组合券"). */
export interface CouponPack extends Person {
  isAllowSend?: YesNo
  coupons?: { couponId: Id; num: number }[]
}

/** A coupon in a customer's hands. */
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
