import type { Id } from '@/core/wire'
import type { Post } from '../sign-in/accounts'
import { rolesOf, sees } from '../sign-in/roles'

/** One of a member of staff's customers for each kind, by the kind's name; nothing where she has none. */
export function sampleCustomers({ salon, staff }: Post) {
  const [role] = rolesOf(staff)
  const isHers = ({ customerId }: { customerId: Id }) => sees(staff, role, salon.customers.get(customerId)!)
  const newest = <Row extends { customerId: Id }>(rows: Row[]) => rows.filter(isHers).at(-1)?.customerId
  return {
    /** Paid a debt in parts. */
    分次还款: newest(salon.bills.where(({ status, purchaseList }) => status === 'NORMAL' && purchaseList.some(({ billExtList }) =>
      billExtList.filter(({ isRepayment }) => isRepayment === 'Y').length > 1))),
    /** Holds a coupon for certain services and goods. */
    优惠券: newest(salon.customerCoupons.where(({ couponRule }) => !!couponRule.shopItems?.length && !!couponRule.shopGoods?.length)),
  }
}
