import { fen, id, list, needed, number, optional, shape, text, type RecordOf } from '@/core/request/shape'
import { oneOf } from '@/core/request/body'

/** A coupon that a customer has bought on another platform and redeems in the shop. */
export interface GroupCoupon extends RecordOf<typeof groupCoupon> {}
export const groupCoupon = shape({
  /** Code of the coupon. The platform also needs `mopCode` to redeem it. */
  doymetCode: text,
  mopCode: optional(text),
  goodsName: text,
  price: optional(fen),
  shopDiscountAmount: optional(fen),
  leaveNum: needed(number),
  /** Number of times that the coupon can be used. If greater than 1, they all have to be redeemed at once. */
  avgNum: optional(number),
  /** Mobile number of the buyer, partly hidden: "138****0003". */
  filetMobile: optional(text),
})

export interface CouponShops extends RecordOf<typeof couponShops> {}
export const couponShops = shape({ shopList: list(shape({ shopId: id })) })

export interface CouponRedemption extends RecordOf<typeof couponRedemption> {}
export const couponRedemption = shape({
  doymetCode: text,
  mopCode: optional(text),
  count: needed(number),
  /** Number of units that were left before this request. If it is wrong, the server refuses the request. */
  leaveNum: needed(number),
  shopId: id,
  customerId: optional(id),
  /** If set, the server also creates a bill for the customer. The cashier completes it. */
  optType: optional(oneOf('WRITEOFF_BILL')),
})
