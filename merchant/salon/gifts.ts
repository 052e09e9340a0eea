import type { EpochMs, Id } from '@/core/wire'
import type { Random } from './random'
import type { Coupon, CustomerCoupon } from './records'
import type { Salon } from './salon'
import { day, hour, midnight } from './time'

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

/** What customers were given in the last half year. */
export function giveCoupons({ coupons, customers, customerCoupons }: Salon, random: Random, now: EpochMs) {
  const current = coupons.filter(({ validType, isAllowSend }) => validType === 'RELATIVE' && isAllowSend === 'Y')
  for (const { id, users, isInvalid } of customers.values()) {
    random.restart(id, 3)
    if (!users.length || isInvalid === 'Y' || !random.chance(0.3)) continue
    const days = Array.from({ length: random.between(1, 4) }, () => random.between(1, 180)).sort((one, other) => other - one)
    for (const ago of days) {
      const coupon = random.pick(current)
      const gift = toGift(coupon, id, midnight(now, -ago) + 11 * hour, random)
      const isUsed = coupon.isEnableMall === 'Y' && random.chance(0.6)
      const status = isUsed ? 'USED' : random.chance(0.1) ? 'DELETED' : gift.invalidEndTime < now ? 'EXPIRED' : 'UN_USE'
      customerCoupons.add({ ...gift, status })
    }
  }
}
