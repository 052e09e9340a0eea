import { fen, id, list, needed, number, optional, shape, text, type RecordOf } from '@/core/request/shape'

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
  /** If greater than 1, all units have to be redeemed at once. */
  avgNum: optional(number),
  /** Mobile number of the buyer, partly hidden: "138****0003". */
  filetMobile: optional(text),
})

export interface CouponShops extends RecordOf<typeof couponShops> {}
export const couponShops = shape({ shopList: list(shape({ shopId: id })) })
