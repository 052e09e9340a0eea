import type { findCustomersByMaskedMobile, getCouponShops, getGroupCoupon, redeemGroupCoupon } from '@/dashboard/calls/group-coupons'
import { couponRedemption } from '@/dashboard/records/group-coupon'
import type { Fen, Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { createBillWriter } from '../demo/bills'
import { createRandom } from '../demo/random'
import { found, ok, Refusal } from '../replies'
import { createPurchaseLine, createStaffShare } from '../salon/bill-lines'
import { services } from '../config/catalogue'
import type { Customer, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { seesShop } from '../sign-in/roles'
import { amountPerUnit, couponShopIds, findCoupon } from './platform'

type Seller = Pick<StaffCall, 'salon' | 'me' | 'role'>

/**
 * Returns the customers for whom the user can open a bill with a redeemed coupon. These include colleagues' customers in the user's shops,
 * although the user may not open their pages.
 */
function findBuyers({ salon, me, customers }: Pick<StaffCall, 'salon' | 'me' | 'customers'>) {
  const ofShops = salon.customers.where(each => each.isInvalid === 'N' && seesShop(me, each.shopId))
  return [...new Set([...customers({ module: 'CASHIER' }), ...ofShops])]
}

/**
 * Adds an open bill with the redeemed coupon, for the cashier to settle. The seller is the user or, if the user belongs to head office, an
 * adviser of the shop.
 */
function openCouponBill({ salon, me, role }: Seller, shopId: Id, customer: Customer, couponName: string, amount: Fen) {
  const at = Date.now()
  const [adviser] = salon.staff.where(each => each.shopId === shopId && each.status === 'NORMAL' && !!each.groupUserNos)
  if (!adviser || customer.isInvalid === 'Y') return undefined
  const writer = createBillWriter(salon, createRandom(at))
  const bill = writer.open({ customer, courses: [], adviser, beautician: adviser, favourite: services[0]! }, 'CONSUME', at, shopId)
  const payments = [{ payType: 'MEITUAN', payTypeName: '美团', amount }]
  const seller = createStaffShare(me.shopId ? me : adviser, role === 'SECOND' ? 'SECOND' : 'FIRST')
  writer.addSale(bill, createPurchaseLine([{ id: services[0]!.id, name: couponName }], payments, { seller, at }))
  return bill
}

export const platformRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getCouponShops>('GET /merchant/{merchantId}/doymet_merchant', ({ salon }) =>
    ok({ shopList: couponShopIds(salon).map(shopId => ({ shopId })) }),
  )

  function refuseUnboundShop(salon: Salon, me: Staff, shopId: unknown) {
    if (!seesShop(me, Number(shopId))) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    if (!couponShopIds(salon).includes(Number(shopId))) throw new Refusal('SHOP_NOT_BOUND', '门店未授权绑定美团，请授权后使用')
  }

  forStaff<typeof getGroupCoupon>('GET /customer/{merchantId}/doymet_customer_coupon', ({ salon, me, query }) => {
    refuseUnboundShop(salon, me, query.shopId)
    const coupon = findCoupon(salon, query.doymetCode)
    if (!coupon) return ok(null)
    if (!coupon.leaveNum) throw new Refusal('COUPON_USED', '该券码已全部核销')
    return ok(coupon)
  })

  forStaff<typeof findCustomersByMaskedMobile>('GET /customer/{merchantId}/customer_by_dm', call => {
    const { mobilePrefix = '', mobileSuffix = '' } = call.query
    // Only accepts as many digits as a coupon shows. With more, employees could find out the rest of a mobile number digit by digit.
    if (mobilePrefix.length !== 3 || mobileSuffix.length !== 4) return ok([])
    return ok(findBuyers(call).filter(({ mobile }) => mobile.startsWith(mobilePrefix) && mobile.endsWith(mobileSuffix)))
  })

  forStaff<typeof redeemGroupCoupon>('POST /customer/{merchantId}/doymet_order/writeOff', couponRedemption, call => {
    const { salon, me, body, announceChange } = call
    const { count = 0, leaveNum, shopId, optType, customerId } = body
    refuseUnboundShop(salon, me, shopId)
    const coupon = found(findCoupon(salon, body.doymetCode))
    if (leaveNum !== undefined && leaveNum !== coupon.leaveNum) throw new Refusal('COUPON_CHANGED', '券码的剩余次数已变化，请重新查询')
    const isTimesCard = (coupon.avgNum ?? 1) > 1
    if (!Number.isInteger(count) || count < 1 || count > coupon.leaveNum || (isTimesCard && count !== coupon.leaveNum)) {
      throw new Refusal('INVALID_PARAMS', '核销数量不正确')
    }
    const customer = optType ? found(findBuyers(call).find(({ id }) => id === Number(customerId))) : undefined

    coupon.leaveNum -= count
    if (!customer) return ok({})
    const bill = openCouponBill(call, Number(shopId), customer, coupon.goodsName, count * amountPerUnit(salon, coupon))
    // The coupon stays redeemed even if no bill can be opened.
    if (!bill) return { ...ok({}), code: 'DOYMET_BILL_ERROR', message: '挂单失败' }
    announceChange('BILL', Number(shopId))
    return ok({ billId: bill.id })
  })
}
