/*
 * Lists the merchant's coupons and packs, shows what a customer holds, and lets staff with the
 * right permission give coupons away. A gift is checked as a whole before the first coupon is
 * added, so a refused one leaves nothing behind. The routes share a map in memory that remembers
 * when each gift was last made, in order to stop an immediate repeat.
 */
import { randomInt } from 'node:crypto'
import type { getCouponPacks, getCoupons, getCustomerCoupons, sendCustomerCoupons } from '@/core/calls/coupons'
import type { EpochMs } from '@/core/wire'
import { choices, type Routes } from '../api'
import { ok, page, Refusal } from '../replies'
import { createCustomerCoupon } from '../salon/coupons'
import { minute } from '../salon/time'
import { refuseUnless } from '../sign-in/roles'
import { writeForStaff } from '../wechat/delivery'

/** "SEND_ED" are those that a customer has sent on to a friend. */
const statuses = ['UN_USE', 'USED', 'DELETED', 'EXPIRED', 'SEND_ED'] as const

/** What the merchant gives away, and what customers hold of it. */
export const couponRoutes: Routes = ({ forStaff }, { sockets }) => {
  // Lives as long as the registered routes do and is stored nowhere else, so a restart forgets it.
  const lastGifts = new Map<string, EpochMs>()

  forStaff<typeof getCoupons>('GET /mall/{merchantId}/coupon', ({ salon }) => ok(salon.coupons))
  forStaff<typeof getCouponPacks>('GET /mall/{merchantId}/coupon_pack', ({ salon }) => ok(salon.couponPacks))

  forStaff<typeof getCustomerCoupons>('GET /customer/{merchantId}/customer_coupon', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const left = choices(query.neStatus, statuses)
    // Reversing first matters for coupons of the same createTs, as the sort is stable: among
    // those, the one added last comes first.
    const held = salon.customerCoupons.where(each => each.customerId === id && !left.includes(each.status))
      .reverse().sort((one, other) => other.createTs - one.createTs)
    const { content: list, count } = page(held, query)
    // Both totals cover all pages but leave out the excluded statuses, so useNum is 0 when used
    // coupons are excluded.
    return ok({ list, totalNum: held.length, useNum: held.filter(each => each.status === 'USED').length }, { count })
  })

  forStaff<typeof sendCustomerCoupons>('POST /customer/{merchantId}/customer_coupon', ({ salon, me, body, customer }) => {
    refuseUnless(me, 'GK121')
    const { id } = customer(body.customerId)
    const now = Date.now()
    // What a coupon is worth stands in the merchant's own list, whatever the request says.
    const gifts = (body.coupons ?? []).flatMap(({ coupon, num }) => {
      const known = salon.coupons.find(each => each.id === coupon?.id)
      const isOver = known?.validType === 'FIXED' && known.invalidEndTime! < now
      // Written as a negated range so that a missing num, or one that isn't a number, is refused
      // too. An unknown coupon fails at the first test.
      if (known?.isAllowSend !== 'Y' || isOver || !(num >= 1 && num <= 99)) {
        throw new Refusal('INVALID_PARAMS', `${known?.name ?? '优惠券'}已过期或不可赠送`)
      }
      // One entry for each piece: a num of 3 puts the same coupon in the list three times, and
      // thus into the key and the message below.
      return Array.from({ length: num }, () => known)
    })
    if (!gifts.length) throw new Refusal('INVALID_PARAMS', '请先选择要赠送的优惠券！')

    // The same gift again at once is one whose answer was lost.
    const gift = [me.id, id, ...gifts.map(coupon => coupon.id)].join()
    // The key holds giver, customer and coupon ids in their order, such as "7,31,5,5". A refused
    // repeat doesn't renew the time, so the wait isn't prolonged by trying.
    if ((lastGifts.get(gift) ?? 0) > now - minute) throw new Refusal('COUPON_REPEATED', '您刚刚已经赠送过这些优惠券')
    lastGifts.set(gift, now)
    // The upper bound of randomInt is exclusive, so one is added to make high itself possible: 1
    // to 6 becomes randomInt(1, 7).
    for (const coupon of gifts) salon.customerCoupons.add(createCustomerCoupon(coupon, id, now, (low, high) => randomInt(low, high + 1)))
    writeForStaff(salon, sockets, me, body, 'COUPON', `送您${gifts.map(({ name }) => `“${name}”`).join('、')}，点开链接领取`)
    return ok(null, { message: '赠送成功' })
  })
}
