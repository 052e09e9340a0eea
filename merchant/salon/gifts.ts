import type { EpochMs, Id } from '@/core/wire'
import type { Random } from './random'
import type { Coupon, CustomerCoupon } from './records'
import { day, midnight } from './time'

const yuan = 100

/** A coupon as a customer gets it: worth and good for as long as the merchant says. */
export function toGift(coupon: Coupon, customerId: Id, at: EpochMs, random: Pick<Random, 'between'>): Omit<CustomerCoupon, 'id'> {
  const { type, amount, randomMin = 0, randomMax = 0, validType, validDays = 0, effectiveDays = 0 } = coupon
  const from = midnight(at, effectiveDays)
  const isFixed = validType === 'FIXED'
  return {
    customerId,
    couponName: coupon.name,
    type,
    amount: type === 'RANDOM' ? random.between(randomMin / yuan, randomMax / yuan) * yuan : amount,
    status: 'UN_USE',
    createTs: at,
    invalidStartTime: isFixed ? coupon.invalidStartTime! : from,
    invalidEndTime: isFixed ? coupon.invalidEndTime! : from + validDays * day - 1,
    couponRule: coupon,
  }
}
