import type { Customer } from '@/core/records/customer'
import { customer } from '@/core/records/customer'
import { couponShops, groupCoupon, type CouponRedemption, type CouponShops, type GroupCoupon } from '../records/group-coupon'
import { read, write } from '@/core/request/calls'
import { list, orNull } from '@/core/request/shape'
import type { Id } from '@/core/wire'

const channelType = 'MEITUAN'

export const getCouponShops = read<void, CouponShops>('GET /merchant/{merchantId}/doymet_merchant', { returns: couponShops })

export const getGroupCoupon = read<{ doymetCode: string; shopId: Id }, GroupCoupon | null>(
  'GET /customer/{merchantId}/doymet_customer_coupon',
  { returns: orNull(groupCoupon), sends: query => ({ ...query, channelType }) },
)

export const findCustomersByMaskedMobile = read<{ mobilePrefix: string; mobileSuffix: string }, Customer[]>(
  'GET /customer/{merchantId}/customer_by_dm',
  { returns: list(customer) },
)

export const redeemGroupCoupon = write<CouponRedemption, { billId?: Id } | null>('POST /customer/{merchantId}/doymet_order/writeOff', {
  sends: redemption => ({ ...redemption, channelType }),
  changes: 'bill',
})
