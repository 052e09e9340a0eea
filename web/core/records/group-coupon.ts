import { list, number, shape, text } from '../request/shape'
import type { Fen, Id } from '../wire'

/** A coupon that a customer has bought on another platform and redeems in the shop. */
export interface GroupCoupon {
  /** Code of the coupon. The platform also needs `mopCode` to redeem it. */
  doymetCode: string
  mopCode?: string
  goodsName: string
  price: Fen
  shopDiscountAmount?: Fen
  leaveNum: number
  /** If greater than 1, all units have to be redeemed at once. */
  avgNum?: number
  /** Mobile number of the buyer, partly hidden: "138****0003". */
  filetMobile?: string
}
export const groupCoupon = shape<GroupCoupon>({ doymetCode: text, goodsName: text, price: number, leaveNum: number }, {
  mopCode: text, shopDiscountAmount: number, avgNum: number, filetMobile: text,
})

export interface CouponShops {
  shopList: { shopId: Id }[]
}
export const couponShops = shape<CouponShops>({ shopList: list(shape({ shopId: number }, {})) }, {})
