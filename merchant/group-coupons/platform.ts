import { randomInt } from 'node:crypto'
import type { GroupCoupon } from '@/dashboard/records/group-coupon'
import type { Fen } from '@/core/wire'
import type { Customer } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { firstOf } from '../salon/table'

interface SoldCoupon extends GroupCoupon {
  price: Fen
}

export const offers = {
  single: { goodsName: '深层补水护理（60分钟）', price: 12800, shopDiscountAmount: 2000, units: 1 },
  several: { goodsName: '肩颈舒缓体验（30分钟）', price: 6800, shopDiscountAmount: 1000, units: 3 },
  /** Coupon whose units can only be redeemed together. */
  timesCard: { goodsName: '光子嫩肤3次卡', price: 29900, shopDiscountAmount: 5000, units: 3, isTimesCard: true },
} satisfies Record<string, { goodsName: string; price: Fen; shopDiscountAmount: Fen; units: number; isTimesCard?: boolean }>
export type Offer = keyof typeof offers

const couponsOf = perSalon(() => new Map<string, SoldCoupon>())

/** Returns the ids of the shops that are linked to the group-buy platform: all except the last one, or the only one. */
export const couponShopIds = ({ shops }: Salon) => shops.slice(0, Math.max(1, shops.length - 1)).map(({ id }) => id)

export function sellCoupon(salon: Salon, offer: Offer, { mobile }: Pick<Customer, 'mobile'>) {
  const { units, ...facts } = offers[offer]
  const doymetCode = String(randomInt(1_000_000_000, 9_999_999_999))
  couponsOf(salon).set(doymetCode, {
    doymetCode,
    mopCode: `MOP${doymetCode}`,
    goodsName: facts.goodsName,
    price: facts.price,
    shopDiscountAmount: facts.shopDiscountAmount,
    leaveNum: units,
    avgNum: 'isTimesCard' in facts ? units : 1,
    filetMobile: mobile.replace(/^(\d{3})\d{4}/, '$1****'),
  })
  return doymetCode
}

export function amountPerUnit({ metadata }: Salon, { price, shopDiscountAmount = 0 }: SoldCoupon): Fen {
  const { writeOffType } = firstOf(metadata.models.merchantConfig as { writeOffType?: string }[])
  return writeOffType === 'SUBTRACT_COUPON' ? price - shopDiscountAmount : price
}

/** Finds a sold coupon by either of its two codes, even if it has been redeemed. */
export const findCoupon = (salon: Salon, code = '') => couponsOf(salon).get(code.replace(/^MOP/, ''))
