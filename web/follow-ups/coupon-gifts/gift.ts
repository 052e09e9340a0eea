import type { Coupon, CouponPack } from '@/core/records/coupon'
import type { ActionEventMapping } from '@/core/records/action'
import type { Id } from '@/core/wire'

export interface Gift {
  coupons: Coupon[]
  packs: CouponPack[]
}

/**
 * Returns all coupons of a gift, including those in packs. If a coupon in a pack is no longer offered, returns an empty list. Single
 * coupons aren't checked.
 */
export function listGiftedCoupons({ coupons, packs }: Gift, offered: readonly Coupon[]) {
  const inPacks = packs.flatMap(({ id: couponPackId, coupons: members = [] }) =>
    members.map(({ couponId, num }) => {
      const coupon = offered.find(({ id }) => id === couponId)
      return { coupon: coupon && { ...coupon, num }, num, couponPackId }
    }),
  )
  const sent = [...coupons.map(coupon => ({ coupon, num: 1 })), ...inPacks]
  return sent.every((each): each is { coupon: Coupon; num: number; couponPackId?: Id } => !!each.coupon) ? sent : []
}

/** Converts a gift to the record that is stored with a to-do. Packs are stored as such, not coupon by coupon. */
export const toGiftRecord = ({ coupons, packs }: Gift): NonNullable<ActionEventMapping['ext']> => ({
  coupons: [...coupons.map(({ id, name }) => ({ id, name, num: 1 })), ...packs.map(({ id, name }) => ({ couponPackId: id, name, num: 1 }))],
})
