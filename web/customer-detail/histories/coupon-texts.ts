import { dayEnd, formatTime } from '@/core/format/dates'
import type { CustomerCoupon } from '@/core/records/coupon'
import type { EpochMs } from '@/core/wire'
import { formatAmount, money } from '@/core/format/amounts'
import { describeCouponRules, giftWords, holderWords, describeUsageRules, type Catalogue } from '@/salon/coupons/rules'

export const couponStatusNames: Record<string, string> = { UN_USE: '未使用', USED: '已使用', DELETED: '已撤回', EXPIRED: '已过期' }

/**
 * Returns a coupon's status at the time `at`. An unused coupon is "EXPIRED" after the end of its last day, even if the server still sends
 * "UN_USE".
 */
export function couponStatus({ status, invalidEndTime }: Pick<CustomerCoupon, 'status' | 'invalidEndTime'>, at: EpochMs) {
  const isOver = !!invalidEndTime && dayEnd(invalidEndTime) < at
  return status === 'UN_USE' && isOver ? 'EXPIRED' : status
}

/** Returns the value of a coupon, such as "8折". For discounts, `amount` is the share that is paid. */
export const couponValue = ({ type, amount }: Pick<CustomerCoupon, 'type' | 'amount'>) =>
  ({ MONEY: money(amount), RANDOM: money(amount), DISCOUNT: `${formatAmount(amount)}折` })[type] ?? ''

export function validityText(
  { invalidStartTime, invalidEndTime }: Pick<CustomerCoupon, 'invalidStartTime' | 'invalidEndTime'>,
  pattern?: string,
  separator = '~',
) {
  return invalidStartTime && invalidEndTime
    ? [invalidStartTime, invalidEndTime].map(time => formatTime(time, pattern)).join(separator)
    : '--'
}

export function summarizeRule({ couponRule: rule }: Partial<CustomerCoupon>, offer: Catalogue): string {
  if (!rule) return ''
  const { mall = [], shop = [] } = describeCouponRules(rule, offer, giftWords)
  return [...mall, ...shop, ...describeUsageRules(rule)].join('，')
}

/**
 * Returns the rules of a coupon in sections. The section for the online shop or the salon is missing if the coupon isn't valid there, and
 * has an empty list if the coupon is valid there without conditions.
 */
export function ruleSections({ couponRule: rule }: Partial<CustomerCoupon>, offer: Catalogue) {
  if (!rule) return []
  const { mall, shop } = describeCouponRules(rule, offer, holderWords)
  const play = describeUsageRules(rule)
  return [
    { name: '商城购物抵扣', rules: mall },
    { name: '门店消费抵扣', rules: shop },
    { name: '优惠券玩法', rules: play.length ? play : undefined },
  ].flatMap(({ name, rules }) => (rules ? { name, rules } : []))
}
