import type { Coupon, CouponPack, CustomerCoupon } from '../records/coupon'
import { read, write } from '../request/calls'
import type { Id } from '../wire'

/** The coupons a customer holds. */
export const getCustomerCoupons = read<
  { customerId: Id; pageNum?: number; pageSize?: number; [filter: string]: unknown },
  { list?: CustomerCoupon[] | null; totalNum?: number; useNum?: number }
>('GET /customer/{merchantId}/customer_coupon')

/** The coupons a merchant offers, all at once. */
export const getCoupons = read<object | void, Coupon[]>('GET /mall/{merchantId}/coupon', {
  sends: query => ({ ...query, limitPageSize: 0 }),
})
export const getCouponPacks = read<object | void, CouponPack[]>('GET /mall/{merchantId}/coupon_pack', {
  sends: query => ({ ...query, limitPageSize: 0 }),
})
export const getCouponActivities = read('GET /mall/{merchantId}/coupon_activity')

/** Gives coupons to a customer; from a chat with her it takes a link along. */
export const sendCustomerCoupons = write<
  { customerId: Id; optType: 'SEND'; coupons: { coupon: Coupon; num: number; couponPackId?: Id }[] }
  & { toWxId?: string; schemeUrl?: string; shopWechatId?: Id | ''; shopId?: Id },
  null
>('POST /customer/{merchantId}/customer_coupon', { changes: 'asset' })

/** Coupons that customers bought on a group-buying platform. */
export const getDoymetCoupon = read('GET /customer/{merchantId}/doymet_customer_coupon')
export const writeOffDoymetOrder = write('POST /customer/{merchantId}/doymet_order/writeOff', { changes: 'asset' })
