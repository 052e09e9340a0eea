// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { Customer } from '@/core/records/customer'
import type { CustomerSummaryGroup, DistributionSummary } from '@/core/records/customer-lists'
import { lanxin } from '../demo/people'
import { findCustomers } from './customer-search'
import { keywordFilter } from './keyword'
import type { Customer as KeptCustomer } from '../salon/records'
import { lunarMonthAndDay } from '../salon/lunar'
import { firstOf, take } from '../salon/table'
import { day, midnight, monthAndDay } from '../salon/time'
import { adviser, beautician, headOffice, openTestServer, owner } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/customer/${lanxin}`

async function search(person: typeof owner, body: object) {
  const reply = await ask<Customer[]>(person, `POST ${path}/customer/search_new?sceneForm=crm_test`, body)
  expect(reply.code).toBe('SUCCESS')
  return { rows: reply.content, count: reply.count }
}

const change = (person: typeof owner, body: object) => ask<Customer>(person, `PATCH ${path}/customer`, body)

test.each([
  ['head office', headOffice, { shopIds: '11' }],
  ['a department', owner, { shopIds: '11', departments: 'BODY' }],
  ['a beautician of the group', adviser, { shopIds: '11', beauticianNos: '201' }],
  ['own customers', beautician, { shopIds: '11' }],
])('each figure opens a list of the same length: %s', async (_, person, scope) => {
  const query = new URLSearchParams(scope).toString()
  const figure = async <Content>(name: string) => (await ask<Content>(person, `GET ${path}/${name}?${query}`)).content
  const summary = await figure<CustomerSummaryGroup[]>('summary')
  const shares = await figure<DistributionSummary>('distribution_summary')
  const { beauticianNos: _staff, ...place } = { beauticianNos: '', ...scope }

  const lists: [count: number | undefined, search: object][] = [
    ...summary.flatMap(({ classifyTypeCode, detail }) =>
      detail.map(({ classifyCode, count }): [number | undefined, object] => [
        count,
        { ...scope, [classifyTypeCode === 'STAGE' ? 'stageCodes' : 'classifyCodes']: [classifyCode] },
      ]),
    ),
    [await figure('customer_polling'), { ...scope, internationalCustomer: 'Y' }],
    [await figure('num_of_distribution_new'), { ...scope, isNewDistribution: 'Y' }],
    [shares.noUserCount, { ...place, unabsorbedAdviser: 'Y' }],
    [shares.noSubOrThdUserCount, { ...place, unabsorbedUser: 'Y' }],
    ...shares.detail.map(({ userNo, positionSeq, count }): [number | undefined, object] => [
      count,
      { ...place, [positionSeq ? 'beauticianNos' : 'adviserNos']: [userNo] },
    ]),
  ]
  for (const [count, asked] of lists) expect([asked, (await search(person, asked)).count]).toEqual([asked, count])
  expect(lists.filter(([count]) => count).length).toBeGreaterThan(8)
})

const member = { name: '曾晚晴', no: '10010321', mobile: '19912345678' } as KeptCustomer
test.each([
  ['5678', true],
  ['0321', true],
  ['晚晴', true],
  ['zwq', true],
  ['WQ', true],
  [' 曾 晚', true],
  ['cwq', false],
  ['张', false],
  ['6789', false],
])('a customer is found by %s: %s', (keyword, isFound) => expect(keywordFilter(keyword)(member)).toBe(isFound))

test('a name with a space is found as it is written', () => expect(keywordFilter('Anna Li')({ ...member, name: 'Anna Li' })).toBe(true))

test('filters are combined, and unknown ones are refused', async () => {
  const { rows } = await search(owner, { stageCodes: ['MEMBER'], absentDays: 60, cardTypeIds: [502, 503], pageSize: 5, pageNum: 1 })
  expect(rows.length).toBeGreaterThan(0)
  for (const { id, stage } of rows) {
    expect(stage).toBe('MEMBER')
    expect([502, 503]).toContain(firstOf(salon.cards.where(card => card.customerId === id)).cardTypeId)
  }
  const reply = await ask(owner, `POST ${path}/customer/search_new`, { absentDay: 60 })
  expect(reply).toMatchObject({ code: 'INVALID_PARAMS', content: null })
})

test('a search for birthdays begins with the next one', async () => {
  expect(lunarMonthAndDay(new Date(2027, 1, 7).getTime())).toBe('01-02')
  const customers = salon.customers.where(({ shopId, isInvalid }) => shopId === 11 && isInvalid === 'N').slice(0, 3)
  const inDays = [8, 0, 9]
  customers.forEach((customer, place) => {
    Object.assign(customer, { birthDay: monthAndDay(midnight(Date.now(), inDays[place])), birthType: 'S' })
  })
  const { rows } = await search(owner, { shopIds: [11], birthdayWithin: 8, pageSize: 500 })
  const [last, first, missing] = take(
    customers.map(({ id }) => rows.findIndex(row => row.id === id)),
    3,
  )
  expect(first).toBeGreaterThanOrEqual(0)
  expect(last).toBeGreaterThan(first)
  expect(missing).toBe(-1)
})

test.each([
  ['S', '02-29', '2027-02-28'],
  ['S', '02-29', '2028-02-29'],
  // The last month of this lunar year has 29 days.
  ['L', '12-30', '2026-02-16'],
  // The sixth month has 29 days, and is followed by a leap month.
  ['L', '06-30', '2017-07-22'],
] as const)('birthday %s %s is found on %s', async (birthType, birthDay, date) => {
  const customer = firstOf(salon.customers.where(({ shopId, isInvalid }) => shopId === 11 && isInvalid === 'N'))
  Object.assign(customer, { birthDay, birthType })
  const noon = new Date(`${date}T12:00:00+08:00`).getTime()
  const found = [-1, 0, 1].map(days => {
    vi.useFakeTimers({ now: noon + days * day, toFake: ['Date'] })
    return findCustomers({ customers: () => [customer] } as never, { birthdayWithin: 0 }).length
  })
  vi.useRealTimers()
  expect(found).toEqual([0, 1, 0])
})

test('pages are sorted as requested', async () => {
  const order = { shopIds: [11], orderCloums: 'CONSUME_TOTAL', orderSorts: 'desc', pageSize: 20 }
  const pages = await Promise.all([1, 2].map(pageNum => search(owner, { ...order, pageNum })))
  const totals = pages.flatMap(({ rows }) => rows.map(each => each.consumeTotal!))
  expect(totals).toEqual([...totals].sort((a, b) => b - a))
  expect(new Set(pages.flatMap(({ rows }) => rows.map(({ id }) => id))).size).toBe(40)
})

test('a batch changes the listed customers, also for colleagues', async () => {
  const { rows } = await search(owner, { shopIds: [11], adviserNos: ['101'], pageSize: 3, pageNum: 1 })
  const [first, second, third] = take(rows, 3)
  const untouched = JSON.stringify(salon.customers.get(third.id))
  const customerIds = [String(first.id), String(second.id)]
  const keeps = { code: 'QUIET', name: '喜欢安静' }
  const shared = { code: 'PARKING', name: '需要停车' }
  Object.assign(salon.customers.get(first.id)!, { tags: [keeps, shared] })
  Object.assign(salon.customers.get(second.id)!, { tags: [shared] })

  const evening = { code: 'EVENING', name: '下班后到店' }
  expect((await change(owner, { customerIds, tags: [evening] })).code).toBe('SUCCESS')
  expect((await change(owner, { customerIds, shopId: 11, users: [{ positionNo: 'FIRST', no: '102' }] })).code).toBe('SUCCESS')
  const seen = await search(headOffice, { customerIds, orderCloums: 'name' })
  const byId = new Map(seen.rows.map(row => [row.id, row]))
  expect(byId.get(first.id)!.tags).toEqual([keeps, evening])
  expect(byId.get(second.id)).toMatchObject({
    tags: [evening],
    distributionUserNo: '102',
    distributionSubUserNo: second.distributionSubUserNo,
  })
  expect(JSON.stringify(salon.customers.get(third.id))).toBe(untouched)

  const isInvalid = 'Y'
  expect((await change(beautician, { customerIds, isInvalid })).code).toBe('AUTHORITY_FAIL')
  const elsewhere = firstOf(salon.customers.where(each => each.shopId === 12)).id
  expect((await change(owner, { customerIds: [...customerIds, elsewhere], isInvalid })).code).toBe('AUTHORITY_FAIL')
  expect((await change(owner, { customerIds, shopId: 12, users: [{ positionNo: 'FIRST', no: '102' }] })).code).toBe('INVALID_PARAMS')
  expect((await search(headOffice, { customerIds })).count).toBe(2)
})

test('a mobile number is registered once in a shop; customers of head office move to the shop', async () => {
  const register = (mobile: string) =>
    ask<Customer>(beautician, `POST ${path}/customer`, {
      name: '新顾客',
      mobile,
      gender: 'F',
      sourceCode: 'WALK_IN',
      departmentNo: 'FACE',
      no: '',
      shopId: 11,
    })
  const created = await register('13911112222')
  expect(created.content).toMatchObject({ distributionSubUserNo: '201', stage: 'POTENTIAL', newDistribution: true })
  expect((await register('13911112222')).code).toBe('ADD_CUSTOMER_MOBILE_EXISTS')
  expect((await search(beautician, { queryParam: '13911112222' })).count).toBe(1)

  const ofHeadOffice = firstOf(salon.customers.where(each => each.mobile === '13900000003'))
  expect((await register('13900000003')).content).toMatchObject({ id: ofHeadOffice.id, shopId: 11, no: ofHeadOffice.no })
})

test('a colleague’s customer can’t be named as inviter', async () => {
  const own = firstOf(salon.customers.where(each => each.shopId === 11 && each.distributionSubUserNo === '201' && each.isInvalid === 'N'))
  const hidden = firstOf(salon.customers.where(each => each.shopId === 11 && each.distributionSubUserNo === '202'))
  const reply = await change(beautician, { customerIds: [own.id], isUpdateParent: 'Y', parentId: hidden.id })
  expect([reply.code, own.inviteCustomerId === hidden.id]).toEqual(['AUTHORITY_FAIL', false])
})

test('customers can’t invite themselves, and an inviter can’t be entered for several customers at once', async () => {
  const [first, second, inviter] = take(
    salon.customers.where(each => each.shopId === 11 && each.isInvalid === 'N' && !each.inviteCustomerId),
    3,
  )
  for (const body of [
    { customerIds: [first.id], parentId: first.id },
    { customerIds: [first.id, second.id], parentId: inviter.id },
  ]) {
    expect((await change(owner, { ...body, isUpdateParent: 'Y' })).code).toBe('INVALID_PARAMS')
    expect([first.inviteCustomerId, second.inviteCustomerId]).toEqual([undefined, undefined])
  }
})

test('a customer who is entered later as inviter is listed as one, until another is entered', async () => {
  const [friend, inviter, other] = take(
    salon.customers.where(each => each.shopId === 11 && each.isInvalid === 'N' && each.isInvitor === 'N'),
    3,
  )
  await change(owner, { customerIds: [friend.id], isUpdateParent: 'Y', parentId: inviter.id })
  expect([friend.inviteCustomerId, inviter.isInvitor]).toEqual([inviter.id, 'Y'])
  await change(owner, { customerIds: [friend.id], isUpdateParent: 'Y', parentId: other.id })
  expect([friend.inviteCustomerId, inviter.isInvitor, other.isInvitor]).toEqual([other.id, 'N', 'Y'])
})

test('an invalid customer is assigned to the employee who restores them', async () => {
  /** Asks for the invalid customer with the mobile number, as the app does when an employee registers a customer. */
  const check = (person = beautician) => ask<Customer | null>(person, `GET ${path}/invalid_check?mobile=13900000001&shopId=11`)
  const customer = firstOf(salon.customers.where(each => each.mobile === '13900000001' && each.shopId === 11))
  const { id } = customer
  customer.users = []
  // To restore an invalid customer, the employee has to enter the mobile number first. The id isn't enough.
  expect((await change(beautician, { customerIds: [id], isInvalid: 'N' })).code).toBe('AUTHORITY_FAIL')
  for (const person of [beautician, adviser]) expect((await check(person)).content!.id).toBe(id)
  expect((await search(beautician, { customerIds: [id] })).count).toBe(0)
  expect((await change(beautician, { customerIds: [id], isInvalid: 'N' })).code).toBe('SUCCESS')
  expect((await check()).content).toBe(null)
  expect((await search(beautician, { customerIds: [id] })).count).toBe(1)
  expect((await change(adviser, { customerIds: [id], isInvalid: 'N' })).message).toBe('该顾客已由同事恢复，现由苏晚晴负责')

  // A valid customer of a colleague can't be restored.
  const another = firstOf(
    salon.customers.where(each => each.shopId === 11 && each.distributionSubUserNo === '202' && each.isInvalid === 'N'),
  )
  expect((await change(beautician, { customerIds: [another.id], isInvalid: 'N' })).code).toBe('AUTHORITY_FAIL')
})

test('of two invalid customers with the same number, only one can be restored', async () => {
  const ids = []
  for (const name of ['一', '二']) {
    const { content } = await ask<Customer>(owner, `POST ${path}/customer`, { name, mobile: '13911113333', shopId: 11 })
    ids.push(content.id)
    expect((await change(owner, { customerIds: [content.id], isInvalid: 'Y' })).code).toBe('SUCCESS')
  }
  expect((await change(owner, { customerIds: ids, isInvalid: 'N' })).code).toBe('ADD_CUSTOMER_MOBILE_EXISTS')
  expect((await change(owner, { customerIds: [ids[0], ids[0]], isInvalid: 'N' })).code).toBe('SUCCESS')
})
