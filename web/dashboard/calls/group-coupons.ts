import type { Customer } from '@/core/records/customer'
import { customer } from '@/core/records/customer'
import { couponShops, groupCoupon, type CouponShops, type GroupCoupon } from '../records/group-coupon'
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

export interface CouponRedemption extends Pick<GroupCoupon, 'doymetCode' | 'mopCode'> {
  /** Number of units to redeem. */
  count: number
  /** Number of units that were left before this request. The server uses it to recognise a repeated request. */
  leaveNum: number
  shopId: Id
  customerId?: Id
  /** Set to also create a bill for the customer, which the cashier completes. */
  optType?: 'WRITEOFF_BILL'
}
export const redeemGroupCoupon = write<CouponRedemption, { billId?: Id } | null>('POST /customer/{merchantId}/doymet_order/writeOff', {
  sends: redemption => ({ ...redemption, channelType }),
  changes: 'bill',
})
