import { coupon, couponPack, customerCoupons, type Coupon, type CouponGift, type CouponPack, type CustomerCoupons } from '../records/coupon'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { Id, Paging } from '../wire'

export const getCustomerCoupons = read<Partial<Paging> & { customerId: Id; [filter: string]: unknown }, CustomerCoupons>(
  'GET /customer/{merchantId}/customer_coupon',
  { returns: customerCoupons },
)

export const getCoupons = read<object | void, Coupon[]>('GET /mall/{merchantId}/coupon', {
  returns: list(coupon),
  sends: query => ({ ...query, limitPageSize: 0 }),
})
export const getCouponPacks = read<object | void, CouponPack[]>('GET /mall/{merchantId}/coupon_pack', {
  returns: list(couponPack),
  sends: query => ({ ...query, limitPageSize: 0 }),
})

/** Gives coupons to a customer. With `toWxId`, also sends a link to the coupons in the WeChat chat. */
export const sendCustomerCoupons = write<CouponGift, null>('POST /customer/{merchantId}/customer_coupon', { changes: 'asset' })
