import type { Coupon, CouponPack } from '@/core/records/coupon'
import type { ActionEventMapping } from '@/core/records/action'
import type { Id } from '@/core/wire'

/** What was chosen to be given: coupons, and packs of several. */
export interface Gift {
  coupons: Coupon[]
  packs: CouponPack[]
}

/** The coupons that travel: a pack's are sent one by one. Nothing when one of them is no longer offered. */
export function couponsOf({ coupons, packs }: Gift, offered: readonly Coupon[]) {
  const inPacks = packs.flatMap(({ id: couponPackId, coupons: members = [] }) =>
    members.map(({ couponId, num }) => ({ coupon: offered.find(({ id }) => id === couponId), num, couponPackId })))
  const sent = [...coupons.map(coupon => ({ coupon, num: 1 })), ...inPacks]
  return sent.every((each): each is { coupon: Coupon; num: number; couponPackId?: Id } => !!each.coupon) ? sent : []
}

/** The gift as the action remembers it. */
export const noteOf = ({ coupons, packs }: Gift): NonNullable<ActionEventMapping['ext']> => ({
  coupons: [
    ...coupons.map(({ id, name }) => ({ id, name, num: 1 })),
    ...packs.map(({ id, name }) => ({ couponPackId: id, name, num: 1 })),
  ],
})
