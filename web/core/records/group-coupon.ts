import { list, number, shape, text } from '../request/shape'
import type { Fen, Id } from '../wire'

/** A coupon that a customer has bought on the group-buy platform. */
export interface GroupCoupon {
  /** The code as the platform knows it, and a second one that is sent back with it. */
  doymetCode: string
  mopCode?: string
  goodsName: string
  /** Per unit. */
  price: Fen
  shopDiscountAmount?: Fen
  /** Units that can still be redeemed. */
  leaveNum: number
  /** Above 1, all units are redeemed together ("次卡"). */
  avgNum?: number
  /** The buyer's mobile, partly masked: "138****0003". */
  filetMobile?: string
}
export const groupCoupon = shape<GroupCoupon>({ doymetCode: text, goodsName: text, price: number, leaveNum: number }, {
  mopCode: text, shopDiscountAmount: number, avgNum: number, filetMobile: text,
})

/** The shops that can redeem the platform's coupons. */
export interface CouponShops {
  shopList: { shopId: Id }[]
}
export const couponShops = shape<CouponShops>({ shopList: list(shape({ shopId: number }, {})) }, {})
