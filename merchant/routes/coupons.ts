import type { getCoupons, getCustomerCoupons } from '@/core/calls/coupons'
import type { Routes } from '../api'
import { ok, page } from '../replies'

/** What the merchant gives away, and what customers hold of it. */
export const couponRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCoupons>('GET /mall/{merchantId}/coupon', ({ salon }) => ok(salon.coupons))

  forStaff<typeof getCustomerCoupons>('GET /customer/{merchantId}/customer_coupon', ({ salon, query, customer }) => {
    const { id } = customer(query.customerId)
    const held = salon.customerCoupons.where(each => each.customerId === id)
    const { content: list, count } = page(held, query)
    return ok({ list, totalNum: held.length, useNum: held.filter(each => each.status === 'USED').length }, { count })
  })
}
