/*
 * Gives some valid customers with assigned employees coupons from the last 180 days, each with a
 * status that fits its dates.
 */
import { createCustomerCoupon } from '../customers/coupons'
import { hour, midnight } from '../salon/time'
import type { DemoStep } from './step'

export const addCoupons: DemoStep = ({ coupons, customers, customerCoupons }, random, now) => {
  const current = coupons.filter(({ validType, isAllowSend }) => validType === 'RELATIVE' && isAllowSend === 'Y')
  for (const { id, users, isInvalid } of customers.values()) {
    random.restart(id, 3)
    if (!users.length || isInvalid === 'Y' || !random.chance(0.3)) continue
    // Descending ages put the oldest coupon first, so 90 days ago is added before 20.
    const days = Array.from({ length: random.between(1, 4) }, () => random.between(1, 180)).sort((one, other) => other - one)
    for (const ago of days) {
      const coupon = random.pick(current)
      const gift = createCustomerCoupon(coupon, id, midnight(now, -ago) + 11 * hour, random.between)
      const isUsed = coupon.isEnableMall === 'Y' && random.chance(0.6)
      // The order decides: a used coupon stays USED even after its end time has passed.
      const status = isUsed ? 'USED' : random.chance(0.1) ? 'DELETED' : gift.invalidEndTime < now ? 'EXPIRED' : 'UN_USE'
      customerCoupons.add({ ...gift, status })
    }
  }
}
