import type { Coupon, CouponPack } from '@/core/records/coupon'
import type { ActionEventMapping } from '@/core/records/action'
import type { Id } from '@/core/wire'

/** Coupons and coupon packs for a customer. */
export interface Gift {
  coupons: Coupon[]
  packs: CouponPack[]
}

/** Returns the coupons to send, those of packs one by one, or none if one of them is no longer offered. */
export function listGiftedCoupons({ coupons, packs }: Gift, offered: readonly Coupon[]) {
  const inPacks = packs.flatMap(({ id: couponPackId, coupons: members = [] }) =>
    members.map(({ couponId, num }) => {
      const coupon = offered.find(({ id }) => id === couponId)
      return { coupon: coupon && { ...coupon, num }, num, couponPackId }
    }))
  const sent = [...coupons.map(coupon => ({ coupon, num: 1 })), ...inPacks]
  return sent.every((each): each is { coupon: Coupon; num: number; couponPackId?: Id } => !!each.coupon) ? sent : []
}

/** The gift as it is stored with a to-do. */
export const giftRecord = ({ coupons, packs }: Gift): NonNullable<ActionEventMapping['ext']> => ({
  coupons: [
    ...coupons.map(({ id, name }) => ({ id, name, num: 1 })),
    ...packs.map(({ id, name }) => ({ couponPackId: id, name, num: 1 })),
  ],
})
