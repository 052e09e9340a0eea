import type { Routes } from '../api'
import { ok } from '../replies'

/** What the merchant's mall offers. */
export const mallRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /mall/{merchantId}/coupon', ({ salon }) => ok(salon.coupons))
}
