// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { CustomerDetail } from '@/core/records/customer'
import type { PropertyRecord, PurchaseRecord } from '@/core/records/history'
import { lanxin } from '../../demo/people'
import { firstOf } from '../../salon/table'
import { adviser, beautician, headOffice, openTestServer, owner } from '../../test-server'
import { pointHistory, pointsOf } from './points'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/customer/${lanxin}`
const member = firstOf(
  salon.customers.where(
    each =>
      each.shopId === 11
      && each.distributionSubUserNo === '201'
      && salon.cards.where(card => card.customerId === each.id).length > 0
      && salon.propertys.where(course => course.customerId === each.id).length > 3,
  ),
)
const customerId = member.id

test('a customer’s histories, figures and lists agree', async () => {
  const { content: detail } = await ask<CustomerDetail>(owner, `GET ${path}/customer/${customerId}?statusList=NORMAL,DELETE_CUSTOMER`)
  const list = async <Row>(name: string, module = 'customer') =>
    (await ask<Row[]>(owner, `GET /${module}/${lanxin}/${name}customerId=${customerId}&pageNum=1&pageSize=500`)).content
  const uses = await list<PropertyRecord>('property_history?queryType=SERVICE&mode=NORMAL&status=NORMAL&')
  // The figure on the customer's page doesn't count the services of a bill that is still open, while the list does.
  const settledUses = uses.filter(({ billId }) => salon.bills.get(billId!)!.settledTime)
  expect(settledUses.reduce((sum, { amount = 0 }) => sum - amount, 0)).toBe(detail.serviceAmount)
  const points = await list<{ point: number }>('customer_point_history?')
  expect(points.reduce((sum, { point }) => sum + point, 0)).toBe(detail.point!.onlinePoint)

  const all = await list<PurchaseRecord>('consume_flow?itemType=NORMAL,GOODS,TRIAL&', 'cashier')
  const [services, goods] = [
    await list<PurchaseRecord>('consume_flow?itemType=NORMAL,TRIAL&', 'cashier'),
    await list<PurchaseRecord>('consume_flow?itemType=GOODS&', 'cashier'),
  ]
  const worth = (rows: PurchaseRecord[]) => rows.reduce((sum, { amount = 0 }) => sum + amount, 0)
  expect(worth(services) + worth(goods)).toBe(worth(all))
  expect(services.length).toBeGreaterThan(0)
})

test('an inviter gets points for the first purchase of a friend as soon as the bill is settled', () => {
  const buyers = new Set(salon.bills.toJSON().map(bill => bill.customerId))
  const friend = firstOf(salon.customers.where(({ id }) => !buyers.has(id)))
  const before = pointsOf(salon, customerId)
  friend.inviteCustomerId = customerId
  const purchase = firstOf(salon.bills.where(({ status, purchaseList }) => status === 'NORMAL' && purchaseList.length > 0))
  const bill = salon.bills.add({ ...purchase, customerId: friend.id, submitTime: Date.now(), settledTime: undefined })
  expect(pointsOf(salon, customerId)).toBe(before)
  bill.settledTime = Date.now()
  expect(pointsOf(salon, customerId)).toBe(before + 10_000)
})

test('points expire at the end of the year, also without a new purchase', () => {
  const id = 1
  const at = new Date('2024-11-05T12:00:00+08:00').getTime()
  salon.corrections.add({ customerId: id, type: 'MANUAL', at, point: 500 })
  vi.useFakeTimers({ now: new Date('2024-12-31T23:59:00+08:00'), toFake: ['Date'] })
  const before = pointsOf(salon, id)
  vi.setSystemTime(new Date('2026-03-01T12:00:00+08:00'))
  const [latest] = pointHistory(salon, id)
  const after = pointsOf(salon, id)
  vi.useRealTimers()
  expect([before, after]).toEqual([500, 0])
  expect(latest).toMatchObject({ type: 'POINT_CLEAR', point: -500, recordTime: new Date('2025-01-01T00:00:00+08:00').getTime() })
})

test('points of a cancelled bill are deducted only if they have not expired', () => {
  const id = 2
  const purchase = firstOf(salon.bills.where(({ status, consumeList }) => status === 'NORMAL' && consumeList.length > 0))
  const [submitTime, cancelTime] = ['2024-11-05', '2025-02-01'].map(day => new Date(day).getTime())
  const visit = { ...purchase, customerId: id, purchaseList: [], submitTime: submitTime!, settledTime: submitTime }
  const bill = salon.bills.add(visit)
  salon.corrections.add({ customerId: id, type: 'MANUAL', at: new Date('2025-01-15').getTime(), point: 700 })
  vi.useFakeTimers({ now: new Date('2025-03-01'), toFake: ['Date'] })
  const before = pointsOf(salon, id)
  Object.assign(bill, { status: 'CANCEL', cancelTime })
  const after = pointsOf(salon, id)
  vi.useRealTimers()
  expect([before, after]).toEqual([700, 700])
})

test.each([
  ['an unknown kind of record', beautician, `GET ${path}/property_history?customerId=${customerId}&queryType=ALL`, 'INVALID_PARAMS'],
  ['an unknown kind of item', beautician, `GET /cashier/${lanxin}/consume_flow?customerId=${customerId}&itemType=CARD`, 'INVALID_PARAMS'],
  [
    "a colleague's customer",
    beautician,
    `GET ${path}/debt?customerId=${firstOf(salon.customers.where(each => each.distributionSubUserNo === '202')).id}`,
    'AUTHORITY_FAIL',
  ],
  [
    "another customer's asset",
    headOffice,
    `GET ${path}/property_history/${firstOf(salon.propertys.where(each => each.customerId !== customerId)).id}?customerId=${customerId}`,
    'NOT_FOUND',
  ],
  ['a debt that is none', owner, `GET ${path}/repayment?customerId=${customerId}&debHistoryId=1`, 'NOT_FOUND'],
])('refused: %s', async (_, person, endpoint, code) => expect((await ask(person, endpoint)).code).toBe(code))

test('remarks are saved and deleted cards restored, with the permission for it', async () => {
  const card = firstOf(salon.cards.where(each => each.customerId === customerId))
  const change = (person: typeof owner, body: object) => ask(person, `PUT ${path}/customer_card/${card.id}`, { id: card.id, ...body })
  expect((await change(adviser, { remark: [' 生日当月双倍 '] })).code).toBe('SUCCESS')
  expect(card.remark).toEqual(['生日当月双倍'])
  expect((await change(owner, { status: 'NORMAL' })).code).toBe('INVALID_PARAMS')
  card.status = 'DELETED'
  expect((await change(adviser, { status: 'NORMAL' })).code).toBe('AUTHORITY_FAIL')
  expect((await change(owner, { status: 'NORMAL' })).code).toBe('SUCCESS')
  expect(card.status).toBe('NORMAL')
})
