// @vitest-environment node
import { expect, test } from 'vitest'
import type { ListedEvent } from '@/core/calls/events'
import type { CustomerProperty } from '@/core/records/assets'
import type { CustomerCoupon } from '@/core/records/coupon'
import type { Customer } from '@/core/records/customer'
import { createControls } from '../controls/controls'
import { lanxin } from '../demo/people'
import { services } from '../config/catalogue'
import { firstOf } from '../salon/table'
import { hour, midnight } from '../salon/time'
import { adviser, beautician, openTestServer, owner } from '../test-server'

const { backend, ask } = await openTestServer()
const salon = backend.salons.get(lanxin)!
const path = `/customer/${lanxin}`

const list = (person: typeof owner, type: string, more = {}) =>
  ask<ListedEvent[]>(person, `GET ${path}/event_list?${new URLSearchParams({ type, status: 'N', shopId: '11', ...more })}`)
/** Returns an event as the shop owner receives it. This also marks the event as read. */
const read = async (id: number) => (await ask<ListedEvent>(owner, `GET ${path}/event_detail/${id}`)).content

test.each([
  ['SERVICE', 'longTimeAction'],
  ['BIRTH', 'birthAction'],
  ['RIGHTS', 'rightsAction'],
  ['RIGHTS_REMIND', 'rightsRemind'],
  ['ASSESSMENT', 'assessment'],
  ['GRADE_REMIND', 'gradeRemind'],
])('the count of %s opens a list of the same length', async (type, name) => {
  const { id } = firstOf(salon.staff.where(each => each.mobile === adviser.mobile))
  for (const scope of [{}, { adviserNos: String(id) }] as Record<string, string>[]) {
    const { content } = await ask<Record<string, number>>(owner, `GET ${path}/event_num?${new URLSearchParams({ shopId: '11', ...scope })}`)
    expect((await list(owner, type, scope)).count).toBe(content[`${name}Count`])
  }
})

test('events are sorted as requested, also birthdays around New Year', async () => {
  const { content } = await list(owner, 'SERVICE', { orderCloums: 'e.last_service_time', orderSorts: 'asc', pageSize: 20 })
  const times = content.map(each => each.lastServiceTime!)
  expect(times).toEqual([...times].sort((a, b) => a - b))
  const birthdays = (await list(owner, 'BIRTH', { orderCloums: 'e.birth_day', orderSorts: 'asc' })).content.map(
    each => new Date(each.birthDay!),
  )
  const inYear = birthdays.map(date => date.getMonth() * 100 + date.getDate())
  const turns = inYear.filter((day, place) => place > 0 && day < inYear[place - 1]!)
  expect(turns.length).toBeLessThanOrEqual(1)

  // Nobody has followed up these events yet.
  const { content: expiring } = await list(owner, 'RIGHTS_REMIND', { orderCloums: 'f.create_ts', orderSorts: 'desc' })
  const ends = expiring.map(({ ext }) => {
    const { propertys, coupons } = ext as { propertys: CustomerProperty[]; coupons: CustomerCoupon[] }
    return propertys[0]?.invalidTime ?? coupons[0]!.invalidEndTime!
  })
  expect(ends.length).toBeGreaterThan(2)
  expect(ends).toEqual([...ends].sort((a, b) => a - b))
})

test('the events about absences are about the same members that a search finds, until they come back', async () => {
  const search = { shopIds: [11], stageCodes: ['MEMBER', 'DANGER'], absentDays: 60, pageSize: 500 }
  const absent = async () => (await ask<Customer[]>(owner, `POST ${path}/customer/search_new`, search)).content.map(({ id }) => id).sort()
  const inEvents = async () => (await list(owner, 'SERVICE')).content.map(({ customerId }) => customerId).sort()
  const before = await absent()
  expect(before.length).toBeGreaterThan(3)
  expect(await inEvents()).toEqual(before)

  const booked = new Set(salon.reservations.toJSON().map(({ customerId }) => customerId))
  const customer = salon.customers.get(before.find(each => !booked.has(each))!)!
  const stillAbsent = before.filter(each => each !== customer.id)
  const { settleBooking, writeReview } = createControls(backend)
  const startTime = midnight(Date.now(), 9) + 12 * hour
  const property = [{ id: services[0]!.id }]
  const booking = { shopId: 11, customerId: customer.id, startTime, endTime: startTime + hour, property }
  const { content: id } = await ask<number>(owner, `POST /reservation/${lanxin}/reservation`, booking)
  const billId = settleBooking({ customer: customer.mobile })
  expect(salon.reservations.get(id)).toMatchObject({ status: 'SETTLED', billId })
  expect(salon.bills.get(billId)).toMatchObject({ amount: services[0]!.price, consumeList: [{ worth: services[0]!.price }] })
  expect(await absent()).toEqual(stillAbsent)
  expect(await inEvents()).toEqual(stillAbsent)
  const requests = salon.actions.where(each => each.customerId === customer.id && /^SERVICE_/.test(each.type))
  expect(requests.length).toBeGreaterThan(0)
  expect(requests.filter(({ actionStatus }) => actionStatus === 'UNFINISHED')).toEqual([])

  const { eventId } = salon.assessments.get(writeReview({ customer: customer.mobile, score: 2, text: '等太久' }))!
  expect(salon.events.get(eventId!)).toMatchObject({ customerId: customer.id, eventType: 'ASSESSMENT' })
})

test('an event is followed up, finished and reopened', async () => {
  const { content, count } = await list(adviser, 'SERVICE')
  const { id } = content.find(({ eventFlow }) => !eventFlow?.length)!
  const write = (person: typeof owner, content: string, isFinished = 'N') =>
    ask(person, `POST ${path}/event_flow`, { eventId: id, shopId: 11, content, imgs: ['upload/1.png'], isFinished })
  await write(adviser, '电话未接')
  expect((await write(adviser, '已约周末', 'Y')).code).toBe('SUCCESS')
  expect((await write(owner, '我也联系了')).code).toBe('EVENT_FINISHED')
  expect((await list(adviser, 'SERVICE')).count).toBe(count! - 1)
  const event = await read(id)
  expect(event.eventFlow!.map(({ content }) => content)).toEqual(['已约周末', '电话未接'])

  const change = (person: typeof owner, body: object) => ask(person, `PATCH ${path}/event`, { id, status: 'NORMAL', ...body })
  expect((await change(beautician, { eventStatus: 'UNFINISHED' })).code).toBe('AUTHORITY_FAIL')
  expect((await change(owner, { eventStatus: 'UNFINISHED' })).code).toBe('SUCCESS')
  const latest = firstOf(event.eventFlow!)
  const drop = (person: typeof owner) => ask(person, `PATCH ${path}/event_flow/${latest.id}`, { ...latest, status: 'DELETED' })
  expect((await drop(owner)).code).toBe('AUTHORITY_FAIL')
  expect((await drop(adviser)).code).toBe('SUCCESS')
  expect(await read(id)).toMatchObject({ eventStatus: 'UNFINISHED', isRead: 'Y', eventFlow: [{ status: 'DELETED' }, { status: 'NORMAL' }] })
})

test('a coupon has the value that the merchant has set', async () => {
  const { id: customerId } = firstOf(salon.customers.where(each => each.shopId === 11 && each.users.some(({ no }) => no === '201')))
  const give = (...ids: number[]) =>
    ask(beautician, `POST ${path}/customer_coupon`, {
      customerId,
      optType: 'SEND',
      coupons: ids.map(id => ({ coupon: { id, amount: 9_999_999 }, num: id === 552 ? 2 : 1, couponPackId: 571 })),
    })
  const held = async () =>
    (await ask<{ list: CustomerCoupon[] }>(beautician, `GET ${path}/customer_coupon?customerId=${customerId}`)).content.list
  const before = (await held()).length
  expect((await give(551, 552)).code).toBe('SUCCESS')
  expect(
    (await held())
      .slice(0, -before || undefined)
      .reverse()
      .map(({ couponName, amount }) => [couponName, amount]),
  ).toEqual([
    ['生日礼金', 10_000],
    ['老客回馈券', 850],
    ['老客回馈券', 850],
  ])
  for (const refused of [556, 557, 1]) expect((await give(refused)).code).toBe('INVALID_PARAMS')
  expect((await give(...Array<number>(100).fill(551))).code).toBe('INVALID_PARAMS')
  expect((await held()).length).toBe(before + 3)
})
