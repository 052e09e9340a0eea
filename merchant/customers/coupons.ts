import type { EpochMs, Id } from '@/core/wire'
import type { Coupon, CustomerCoupon } from '../salon/records'
import { day, midnight } from '../salon/time'

const yuan = 100

/** Highest number of coupons of the same kind that an employee can give to a customer at once. */
export const mostOfCoupon = 99

/**
 * Returns the coupon that a customer receives at the time `at`, without storing it. `pickBetween` chooses the value, in yuan, if it is
 * random.
 */
export function createCustomerCoupon(
  coupon: Coupon,
  customerId: Id,
  at: EpochMs,
  pickBetween: (low: number, high: number) => number,
): Omit<CustomerCoupon, 'id'> {
  const { type, amount, randomMin = 0, randomMax = 0, validType, validDays = 0, effectiveDays = 0 } = coupon
  const from = midnight(at, effectiveDays)
  const isFixed = validType === 'FIXED'
  return {
    customerId,
    couponName: coupon.name,
    type,
    amount: type === 'RANDOM' ? pickBetween(randomMin / yuan, randomMax / yuan) * yuan : amount,
    status: 'UN_USE',
    createTs: at,
    invalidStartTime: isFixed ? coupon.invalidStartTime! : from,
    invalidEndTime: isFixed ? coupon.invalidEndTime! : from + validDays * day - 1,
    couponRule: coupon,
  }
}
