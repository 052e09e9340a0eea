import { randomInt } from 'node:crypto'
import type { getCouponPacks, getCoupons, getCustomerCoupons, sendCustomerCoupons } from '@/core/calls/coupons'
import type { Id } from '@/core/wire'
import { couponGift } from '@/core/records/coupon'
import { parseChoices, type Routes } from '../api'
import { ok, page, Refusal } from '../replies'
import { createCustomerCoupon, mostOfCoupon } from './coupons'
import type { Coupon } from '../salon/records'
import { refuseUnless } from '../sign-in/roles'
import { prepareChatNotice } from '../wechat/delivery'

/** States of a customer's coupon. "SEND_ED" means that the customer has passed the coupon on to a friend. */
const statuses = ['UN_USE', 'USED', 'DELETED', 'EXPIRED', 'SEND_ED'] as const

/** Returns the names of coupons as a text, such as "生日礼金×2、随机红包". */
function listNames(coupons: Coupon[]) {
  const counts = new Map<string, number>()
  for (const { name } of coupons) counts.set(name, (counts.get(name) ?? 0) + 1)
  return [...counts].map(([name, count]) => (count > 1 ? `${name}×${count}` : name)).join('、')
}

export const couponRoutes: Routes = ({ forStaff }, { sockets }) => {
  forStaff<typeof getCoupons>('GET /mall/{merchantId}/coupon', ({ salon }) => ok(salon.coupons))
  forStaff<typeof getCouponPacks>('GET /mall/{merchantId}/coupon_pack', ({ salon }) => ok(salon.couponPacks))

  forStaff<typeof getCustomerCoupons>('GET /customer/{merchantId}/customer_coupon', ({ salon, me, query, customer }) => {
    refuseUnless(me, 'seeCustomerRecords')
    const { id } = customer(query.customerId)
    const excluded = parseChoices(query.neStatus, statuses)
    const held = salon.customerCoupons
      .where(each => each.customerId === id && !excluded.includes(each.status))
      .reverse()
      .sort((one, other) => other.createTs - one.createTs)
    const { content: list, count } = page(held, query)
    return ok({ list, totalNum: held.length, useNum: held.filter(each => each.status === 'USED').length }, { count })
  })

  forStaff<typeof sendCustomerCoupons>(
    'POST /customer/{merchantId}/customer_coupon',
    couponGift,
    ({ salon, me, body, customer, announceChange }) => {
      refuseUnless(me, 'giveCoupons')
      const { id, shopId } = customer(body.customerId)
      const now = Date.now()
      const numbers = new Map<Id, number>()
      for (const { coupon, num } of body.coupons ?? []) numbers.set(coupon.id, (numbers.get(coupon.id) ?? 0) + num)
      // The coupon's value comes from the merchant's configuration, because the request could contain a wrong value.
      const gifts = [...numbers].flatMap(([couponId, num]) => {
        const known = salon.coupons.find(each => each.id === couponId)
        const isExpired = known?.validType === 'FIXED' && known.invalidEndTime! < now
        if (known?.isAllowSend !== 'Y' || isExpired || !(Number.isInteger(num) && num >= 1 && num <= mostOfCoupon)) {
          throw new Refusal('INVALID_PARAMS', `${known?.name ?? '优惠券'}已过期或不可赠送`)
        }
        return Array.from({ length: num }, () => known)
      })
      if (!gifts.length) throw new Refusal('INVALID_PARAMS', '请先选择要赠送的优惠券！')
      const sendNotice = prepareChatNotice(salon, sockets, me, body, id)

      for (const coupon of gifts) salon.customerCoupons.add(createCustomerCoupon(coupon, id, now, (low, high) => randomInt(low, high + 1)))
      sendNotice('COUPON', `送您${gifts.length}张优惠券：${listNames(gifts)}，点击链接领取`)
      announceChange('ASSET', shopId)
      return ok(null, { message: '赠送成功' })
    },
  )
}
