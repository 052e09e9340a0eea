import { expect, test } from 'vitest'
import type { GroupCoupon } from '@/dashboard/records/group-coupon'
import type { Customer } from '@/core/records/customer'
import { lanxin } from '../demo/people'
import { firstOf } from '../salon/table'
import { beautician, headOffice, openTestServer } from '../test-server'
import { couponShopIds, sellCoupon } from './platform'

const { ask, backend } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const shopId = firstOf(couponShopIds(salon))
const redeem = `POST /customer/${lanxin}/doymet_order/writeOff`
const query = (code: string, shop: number) => `GET /customer/${lanxin}/doymet_customer_coupon?doymetCode=${code}&shopId=${shop}`

test('a coupon of a colleague’s customer is redeemed and a bill is opened for it', async () => {
  const { no } = firstOf(salon.staff.where(({ mobile }) => mobile === beautician.mobile))
  const customer = firstOf(
    salon.customers.where(
      each => each.shopId === shopId && each.isInvalid === 'N' && !!each.users.length && !each.users.some(user => user.no === no),
    ),
  )
  const doymetCode = sellCoupon(salon, 'several', customer)
  const masked = `mobilePrefix=${customer.mobile.slice(0, 3)}&mobileSuffix=${customer.mobile.slice(-4)}`
  const { content: buyers } = await ask<Customer[]>(beautician, `GET /customer/${lanxin}/customer_by_dm?${masked}`)
  expect(buyers).toContainEqual(expect.objectContaining({ id: customer.id }))
  const body = { doymetCode, leaveNum: 3, count: 1, shopId, customerId: customer.id, optType: 'WRITEOFF_BILL' }
  const bills = salon.bills.size

  const first = await ask<{ billId: number }>(beautician, redeem, body)
  const bill = salon.bills.get(first.content.billId)!
  expect([bill.customerId, bill.settledTime]).toEqual([customer.id, undefined])
  expect(salon.bills.size).toBe(bills + 1)
  expect((await ask<GroupCoupon>(beautician, query(`MOP${doymetCode}`, shopId))).content.leaveNum).toBe(2)

  expect(await ask(headOffice, redeem, body)).toMatchObject({ code: 'COUPON_CHANGED' })
  expect(await ask(beautician, redeem, { ...body, leaveNum: 2, count: 3 })).toMatchObject({ code: 'INVALID_PARAMS' })
  expect(await ask(headOffice, query(doymetCode, salon.shops.at(-1)!.id))).toMatchObject({ code: 'SHOP_NOT_BOUND' })
})

test('a bill that head office opens credits an adviser who still works in the shop', async () => {
  const [first, ...others] = salon.staff.where(each => each.shopId === shopId && !!each.groupUserNos)
  const { id: customerId } = firstOf(salon.customers.where(each => each.shopId === shopId && each.isInvalid === 'N'))
  const redeemOne = () => {
    const doymetCode = sellCoupon(salon, 'single', { mobile: '13900000011' })
    return ask<{ billId: number }>(headOffice, redeem, { doymetCode, count: 1, shopId, customerId, optType: 'WRITEOFF_BILL' })
  }
  first!.status = 'DISABLED'
  const { content } = await redeemOne()
  const [seller] = salon.bills.get(content.billId)!.purchaseList[0]!.billExtList[0]!.billUserList
  expect(seller!.userId).toBe(others[0]!.id)

  for (const adviser of others) adviser.status = 'DISABLED'
  expect((await redeemOne()).code).toBe('DOYMET_BILL_ERROR')
})
