// @vitest-environment node
import { beforeAll, expect, test } from 'vitest'
import type { CustomerDetail } from '@/core/records/customer'
import { lanxin } from '../demo/people'
import { adviser, beautician, openTestServer, owner } from '../test-server'
import { withdrawPermissions } from './roles'

const { ask, backend } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const staffOf = ({ mobile }: typeof owner) => salon.staff.where(each => each.mobile === mobile)[0]!
const { shopId } = staffOf(owner)
const otherShop = salon.shops.find(({ id }) => id !== shopId)!.id
const customer = salon.customers.where(
  each => each.shopId === shopId && each.isInvalid === 'N' && each.users.some(({ no }) => no === staffOf(beautician).no),
)[0]!
const colleague = salon.staff.where(each => each.shopId === shopId && each.levels.length > 0 && each.id !== staffOf(beautician).id)[0]!

beforeAll(() => {
  // Permissions only protect the data of customers who were registered more than an hour ago.
  customer.createTs = 1
})

const now = Date.now()
const month = `year=${new Date().getFullYear()}&month=${new Date().getMonth() + 1}`
const period = `startTime=${new Date().setDate(1)}&endTime=${now}`

/** For each kind of right: a request that the user can send until the permission is withdrawn. */
test.each<[code: string, person: typeof owner, endpoint: string, body?: object]>([
  ['MAPP030', owner, `GET /report/${lanxin}/user_ranking?kpiType=CASH&${period}`],
  ['MAPP605', beautician, `POST /user/${lanxin}/user_report_query`, {}],
  ['MAPP020', beautician, `GET /report/${lanxin}/shop_kpi?shopId=${shopId}&${month}`],
  ['MAPP040', beautician, `GET /user/${lanxin}/user_profit?userId=${staffOf(beautician).id}`],
  ['MAPP100', beautician, `GET /wechat/${lanxin}/shop_wechat?shopId=${shopId}`],
  ['MGK041', adviser, `GET /customer/${lanxin}/customer_log_summary?shopId=${shopId}&${period}`],
  ['GK105', beautician, `PATCH /customer/${lanxin}/customer`, { customerIds: [customer.id], serviceCycle: 20 }],
  ['GK104', owner, `PATCH /customer/${lanxin}/customer`, { customerIds: [customer.id], isInvalid: 'N' }],
  ['MGK043', beautician, `GET /customer/${lanxin}/profile/${customer.id}`],
  ['MGK047', beautician, `GET /customer/${lanxin}/customer_coupon?customerId=${customer.id}`],
])('refused without the permission %s', async (code, person, endpoint, body) => {
  expect((await ask(person, endpoint, body)).code).toBe('SUCCESS')
  withdrawPermissions(staffOf(person), [code])
  expect((await ask(person, endpoint, body)).code).toBe('AUTHORITY_FAIL')
  withdrawPermissions(staffOf(person), [])
})

test.each<[what: string, person: typeof owner, endpoint: string, body?: object]>([
  ['the reviews of a shop', adviser, `GET /customer/${lanxin}/customer_assessment?shopId=${shopId}&${period}`],
  ['the customers behind a shop’s plan', adviser, `GET /customer/${lanxin}/vi/customer?shopId=${shopId}&kpiCode=viClk&${period}`],
  [
    'the day of an adviser',
    beautician,
    `GET /user/${lanxin}/report/day/second?shopId=${shopId}&userId=${staffOf(adviser).id}&startTime=${now}`,
  ],
  [
    'the plan of a colleague',
    beautician,
    `GET /user/${lanxin}/second/user_month_kpi_detail?shopId=${shopId}&userId=${colleague.id}&${month}`,
  ],
  ['a colleague’s earnings', owner, `GET /user/${lanxin}/user_profit?userId=${colleague.id}`],
  ['the targets of another shop', owner, `GET /report/${lanxin}/shop_kpi?shopId=${otherShop}&${month}`],
  ['another shop’s statement', owner, `GET /cashier/${lanxin}/daily_kpi_flow?shopIdList=${otherShop}&startTs=1&endTs=${now}`],
  ['a customer’s department', beautician, `PATCH /customer/${lanxin}/customer`, { customerIds: [customer.id], departmentNo: 'X' }],
])('%s: not for this role', async (_, person, endpoint, body) => expect((await ask(person, endpoint, body)).code).toBe('AUTHORITY_FAIL'))

test('amounts that a user may not see are in no reply', async () => {
  const read = async (person: typeof owner) => {
    const { content } = await ask<CustomerDetail>(person, `GET /customer/${lanxin}/customer/${customer.id}`)
    return [content.consumeTotal, content.serviceAmount, content.customerBalanceTotal].map(value => value !== undefined)
  }
  expect([await read(owner), await read(beautician)]).toEqual([
    [true, true, true],
    [false, false, false],
  ])
})
