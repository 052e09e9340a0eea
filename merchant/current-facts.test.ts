// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { ListedEvent } from '@/core/calls/events'
import type { ActionDetail } from '@/core/records/action-detail'
import type { CustomerTarget } from '@/core/records/kpi'
import type { ReportFigure } from '@/core/records/report'
import type { ServiceLog } from '@/core/records/service-log'
import type { HelpUserEntry } from '@/core/records/staff'
import type { CustomerResult } from '@/phase-plans/records/phase-plan'
import { cardTypes, services } from './config/catalogue'
import { paidIn } from './customers/customer-totals'
import { lanxin } from './demo/people'
import { moveBirthdayToDos, withCurrentFacts } from './follow-ups/current-facts'
import { notifyStaff } from './notifications/notify-staff'
import { findDayPlan, saveDayPlan } from './phase-plans/day-plans'
import { createPurchaseLine, createStaffShare } from './salon/bill-lines'
import { addUp } from './salon/figures'
import { formatDay, getDay, getMonth } from './salon/periods'
import { day, hour, midnight } from './salon/time'
import { adviser, beautician, headOffice, ofTwoMerchants, openTestServer, owner } from './test-server'

/** Facts that belong to another record are read from it, so that they follow its changes. */

const { backend, ask } = await openTestServer()
/**
 * All tests share this one salon in memory and many change its records directly, so what one test
 * alters is still altered for the tests after it.
 */
const salon = backend.salons.get(lanxin)!
const customerPath = `/customer/${lanxin}`
/**
 * Finds the account's employee by mobile on each call. The tests also set fields on the record
 * that they get here.
 */
const staffOf = ({ mobile }: typeof owner) => salon.staff.where(each => each.mobile === mobile)[0]!
/**
 * Events, to-dos and courses carry only a customerId, so their shop is read from the customer. The
 * id has to belong to a stored customer, otherwise reading `shopId` throws.
 */
const shopOf = ({ customerId }: { customerId: number }) => salon.customers.get(customerId)!.shopId
const now = Date.now()

test('a to-do shows its booking as it is now, and no deleted event', async () => {
  const event = salon.events.where(each => each.eventType === 'SERVICE' && shopOf(each) === 11 && each.eventStatus === 'UNFINISHED')[0]!
  const { customerId } = event
  // The to-do is put straight into the salon so that it can be tied to the chosen event by
  // `eventId`.
  const toDo = salon.actions.add({
    type: 'SERVICE_WARN',
    actionTime: midnight(now),
    actionStatus: 'UNFINISHED',
    remark: [],
    createTs: now,
    createUser: { id: 1, name: '' },
    customerId,
    isNewAction: 'N',
    eventId: event.id,
  })
  // Noon, 20 days ahead, so the booking lies in the future at whatever time of day the test runs.
  const startTime = midnight(now, 20) + 12 * hour
  const booking = { shopId: 11, customerId, startTime, endTime: startTime + hour, property: [{ id: services[0]!.id }] }
  const { content: relatedId } = await ask<number>(owner, `POST /reservation/${lanxin}/reservation`, booking)
  // The result carries its own copy of the booking with the first start time. Once the booking is
  // moved, this copy is outdated, which is what lets the check below tell a stored fact from a
  // current one.
  const result = { type: 'RESERVATION', customerActionId: toDo.id, customerId, relatedId, ext: { reservation: booking } }
  await ask(owner, `POST ${customerPath}/action_event_mapping`, result)

  // Both ends move by one day, so the booking still lasts an hour.
  const moved = { ...booking, startTime: startTime + day, endTime: startTime + day + hour, status: 'NORMAL' }
  expect((await ask(owner, `PUT /reservation/${lanxin}/reservation/${relatedId}`, moved)).code).toBe('SUCCESS')
  // A function, because the same to-do is fetched twice: before and after its event is deleted.
  const read = async () => (await ask<ActionDetail>(owner, `GET ${customerPath}/action/${toDo.id}`)).content
  const before = await read()
  expect(before.actionEventMappingList![0]!.ext!.reservation!.startTime).toBe(startTime + day)
  expect(before.customerAction!.eventId).toBe(event.id)
  // `eventStatus` stays UNFINISHED and only `status` changes, so the null expected next can only
  // come from the deletion.
  await ask(owner, `PATCH ${customerPath}/event`, { id: event.id, status: 'DELETED', eventStatus: 'UNFINISHED' })
  expect((await read()).customerAction!.eventId).toBeNull()
})

test('the events, to-dos and logs of a customer whom a shop takes over from head office belong to this shop', async () => {
  const event = salon.events.where(each => shopOf(each) === 11 && each.eventStatus === 'UNFINISHED' && each.status === 'NORMAL')[0]!
  const customer = salon.customers.get(event.customerId)!
  const { name, mobile, gender, departmentNo, sourceCode } = customer
  // Without a shop the customer belongs to head office. The to-do and the log below are created in
  // this state, so neither can have got shop 11 when it was made.
  customer.shopId = undefined
  const toDo = { type: 'CALL', customerId: customer.id, actionTime: midnight(now), remark: ['回访'] }
  const { content: added } = await ask<{ id: number }[]>(headOffice, `POST ${customerPath}/action`, toDo)
  const log = { customerId: customer.id, logTplCode: 'FACE', content: [{ type: 'text', title: '', value: '1' }] }
  await ask(headOffice, `POST ${customerPath}/log`, log)
  // The answer to the request isn't used, so the log just added is taken to be the one with the
  // highest id.
  const logId = Math.max(...salon.logs.where(() => true).map(({ id }) => id))

  // The registration repeats the customer's own mobile, by which she is recognised. No second
  // customer is expected: the check below looks at the record held since before the request.
  const registration = { name, mobile, gender, departmentNo, sourceCode, shopId: 11 }
  expect((await ask(owner, `POST ${customerPath}/customer`, registration)).code).toBe('SUCCESS')
  expect(customer.shopId).toBe(11)
  const shownLog = await ask<ServiceLog[]>(owner, `GET ${customerPath}/customer_service_log?id=${logId}`)
  expect([
    (await ask<ListedEvent>(owner, `GET ${customerPath}/event_detail/${event.id}`)).content.shopId,
    (await ask<ActionDetail>(owner, `GET ${customerPath}/action/${added[0]!.id}`)).content.customerAction!.shopId,
    shownLog.content[0]!.customerShopId,
  ]).toEqual([11, 11, 11])
})

test('a corrected birthday changes the event and the to-do about it', async () => {
  const toDo = salon.actions.where(each => each.type === 'BIRTH' && each.actionStatus === 'UNFINISHED' && shopOf(each) === 11)[0]!
  // 40 days ahead, without the year: `2025-03-14` becomes `03-14`, the form in which a birthday is
  // stored.
  const birthDay = formatDay(midnight(now, 40)).slice(5)
  await ask(owner, `PATCH ${customerPath}/customer`, { customerIds: [toDo.customerId], birthDay, birthType: 'S', birthYear: 1990 })
  expect(formatDay(toDo.actionTime)).toBe(formatDay(midnight(now, 40)))
  const { content } = await ask<ListedEvent>(owner, `GET ${customerPath}/event_detail/${toDo.eventId}`)
  // Only month and day are compared, which keeps the check independent of the year that the event
  // shows.
  expect(formatDay(content.birthDay!).slice(5)).toBe(birthDay)
})

// L is a date in the lunar calendar, S one in the solar calendar. In the first row the lunar
// birthday was three days ago: the event stays about that day, while the to-do goes to next
// year's. In the second, the twelfth lunar month has only 29 days, so the 30th falls on its last
// day, 2026-02-16. In the third, 2027 has no 29 February: the to-do moves to the 28th, and the
// event shows the date in the leap year 2000, as no birth year is known.
test.each([
  ['L', '08-15', '2024-09-20', '2024-09-17', '2025-10-06'],
  ['L', '12-30', '2026-02-10', '2026-02-16', '2026-02-16'],
  ['S', '02-29', '2027-02-20', '2000-02-29', '2027-02-28'],
] as const)('birthday %s %s on %s: the event is about %s, the to-do is moved to %s', (birthType, birthDay, today, ofEvent, ofToDo) => {
  const toDo = salon.actions.where(each => each.type === 'BIRTH' && each.actionStatus === 'UNFINISHED')[0]!
  const event = salon.events.get(toDo.eventId!)!
  // Changes the stored customer, because the event is shown from her record and not from the
  // arguments of this test.
  const customer = Object.assign(salon.customers.get(toDo.customerId)!, { birthYear: undefined, birthType, birthDay })
  // Only `Date` is replaced, so real timers keep running. Both calls below depend on the current
  // day and have to run before the real clock returns, and that happens ahead of the check so that
  // a failed expectation doesn't leave the fake date to later tests.
  vi.useFakeTimers({ now: new Date(`${today}T12:00:00+08:00`), toFake: ['Date'] })
  moveBirthdayToDos(salon, customer)
  const shown = withCurrentFacts(salon, event).birthDay!
  vi.useRealTimers()
  expect([formatDay(shown), formatDay(toDo.actionTime)]).toEqual([ofEvent, ofToDo])
})

test('reminders show what the customer has spent since, and leave out used benefits', async () => {
  const course = salon.propertys.where(each => each.times > 0 && shopOf(each) === 11)[0]!
  const { customerId } = course
  const customer = salon.customers.get(customerId)!
  const [grade] = cardTypes
  customer.gradeNo = grade!.no
  // Stores a reminder with the given `ext` and returns the `ext` that the app is shown for it, so
  // that the two can be compared.
  const remind = async (eventType: 'GRADE_REMIND' | 'RIGHTS_REMIND', ext: object) => {
    const about = { customerId, createTs: now, readBy: [], ext: { ...ext } }
    const { id } = salon.events.add({ eventType, eventStatus: 'UNFINISHED', status: 'NORMAL', ...about })
    return (await ask<ListedEvent>(owner, `GET ${customerPath}/event_detail/${id}`)).content.ext
  }
  const amount = paidIn(salon.bills.where(each => each.customerId === customerId))
  // The stored figures, 0 and 1, are deliberately outdated. The answer has to be worked out from
  // the bills: with a price of 1000 and 300 paid, 700 are missing; with 1200 paid it is 0 and not
  // -200.
  expect(await remind('GRADE_REMIND', { startTime: 1, amount: 0, needAmont: 1 })).toMatchObject({
    amount,
    needAmont: Math.max(0, grade!.price - amount),
  })
  const used = { ...course, times: 0 }
  // `toMatchObject` also compares the length of arrays, so the check fails if the used-up course
  // is still listed beside the other.
  expect(await remind('RIGHTS_REMIND', { propertys: [used, course] })).toMatchObject({ propertys: [{ times: course.times }] })
})

test('what an adviser sells is a result of the customer and of the adviser, not of the beautician', async () => {
  const [seller, server] = [staffOf(adviser), staffOf(beautician)]
  // Looks for a settled, valid bill of the last 20 days on which the beautician is the first
  // person of the first service.
  const bill = salon.bills.where(
    ({ settledTime, consumeList, status, submitTime }) =>
      !!settledTime && status === 'NORMAL' && submitTime > midnight(now, -20) && consumeList[0]?.billUserList[0]?.userId === server.id,
  )[0]!
  const { submitTime: at, customerId } = bill
  const payment = { payType: 'WECHAT', payTypeName: '', amount: 1_088_000 }
  // The adviser's sale goes on the bill of the beautician's visit, so one bill now holds the work
  // of two people.
  bill.purchaseList.push(createPurchaseLine([{ id: 1, name: '射频紧肤' }], [payment], { seller: createStaffShare(seller, 'FIRST'), at }))
  const { from, until } = getDay(at)
  // `until` is the first moment of the next day, whereas the query names the last one included,
  // hence `until - 1`.
  const query = `customerId=${customerId}&shopId=11&userId=${server.id}&startTime=${from}&endTime=${until - 1}`
  const { content } = await ask<CustomerResult[]>(owner, `GET /cashier/${lanxin}/user_kpi_detail?${query}`)
  // The query names the beautician, and still the customer's results contain what the adviser sold
  // during the visit.
  expect(content.map(({ amount }) => amount)).toContain(1_088_000)

  // Returns the cash figure in the person's own report, which only contains the figures of its author.
  const cashOf = async (person: typeof owner) =>
    (await ask<ReportFigure[]>(person, `GET /report/${lanxin}/user_kpi_detail?startTime=${from}&endTime=${until - 1}`)).content.find(
      ({ kpiType }) => kpiType === 'CASH',
    )!.kpiCount
  const ownCash = addUp(salon.bills.values(), { from, until, shopId: 11, userIds: [seller.id] }).cash
  // The first check compares the report with the adviser's own sum. The second makes sure that
  // this sum includes the new sale, since two equal figures that both lack it would pass as well.
  expect([await cashOf(adviser), ownCash >= 1_088_000]).toEqual([ownCash, true])
})

test('an employee with two positions has separate results for customers', async () => {
  const { from, until } = getMonth(now)
  const both = salon.staff.where(each => each.mobile === ofTwoMerchants.mobile && each.levels.length > 1)[0]!
  const customer = salon.customers.where(each => each.shopId === both.shopId && each.isInvalid === 'N' && each.users.length > 0)[0]!
  // Puts the same employee in both positions for this customer, so only the position can tell the
  // two results apart.
  customer.users = (['FIRST', 'SECOND'] as const).map(positionNo => ({ positionNo, no: both.no, since: 0 }))
  const bill = salon.bills.where(({ shopId, settledTime }) => shopId === both.shopId && !!settledTime)[0]!
  const sale = createPurchaseLine([{ id: 1, name: '' }], [{ payType: 'CASH', payTypeName: '', amount: 777 }], {
    seller: createStaffShare(both, 'SECOND'),
    at: now,
  })
  // An existing bill serves as the pattern. Its purchases and services are replaced, so the sale
  // of 777 in the SECOND position is all that the new bill contains.
  salon.bills.add({
    ...bill,
    customerId: customer.id,
    submitTime: now,
    settledTime: now,
    status: 'NORMAL',
    purchaseList: [sale],
    consumeList: [],
  })
  // `getMonth` counts from 0, hence the 1. `until - 1` is still in this month: in December `until`
  // is already 1 January.
  const [year, month] = [new Date(from).getFullYear(), new Date(until - 1).getMonth() + 1]
  const query = `customerIds=${customer.id}&scene=APP_QUERY_CUSTOMER&year=${year}&month=${month}`
  const { content } = await ask<CustomerTarget[]>(
    { ...owner, mobile: '13800000001', password: 'lanxin1' },
    `GET /user/${lanxin}/user_kpi_detail?${query}`,
  )
  const perf = Object.fromEntries(content.map(each => [each.positionNo, each.perf]))
  // If the results were kept per person and not per position, both would be equal and the
  // difference 0.
  expect(perf.SECOND! - perf.FIRST!).toBe(777)
})

test('pushes that an employee has switched off aren’t sent, but the notification is listed; those who have left get neither', () => {
  const { id: userId, mobile } = staffOf(beautician)
  const pushed: unknown[] = []
  // The real backend with two replacements: each person has exactly one push token, and pushes are
  // collected in `pushed` and not sent.
  const parts = {
    ...backend,
    accounts: backend.accounts,
    sessions: { ...backend.sessions, pushTokensOf: () => new Set([mobile]) },
    sockets: { ...backend.sockets, push: (_: string, message: unknown) => pushed.push(message) },
  }
  const notify = (push?: Record<string, boolean>) => {
    salon.userConfigs.set(userId, { push })
    notifyStaff(parts, salon, userId, { title: '', text: '', module: 'RESERVATION', ext: {} })
    // `splice(0)` empties the list while counting it, so each call returns only its own pushes.
    return pushed.splice(0).length
  }
  const before = salon.messages.size
  // Without settings a push is sent. `enable: false` outweighs the module's own switch, and a
  // switch for another module, here `report`, doesn't matter to a RESERVATION notification.
  const settings: (Record<string, boolean> | undefined)[] = [
    undefined,
    { enable: true, reservation: false },
    { enable: false, reservation: true },
    { enable: true, report: false },
  ]
  expect(settings.map(notify)).toEqual([1, 0, 0, 1])
  // Four calls, four notifications, though only two of them were pushed.
  expect(salon.messages.size).toBe(before + 4)

  staffOf(beautician).status = 'DISABLED'
  // This call has no push settings, which gave one push above, so the 0 comes from the employee's
  // status alone.
  expect(notify()).toBe(0)
  expect(salon.messages.size).toBe(before + 4)
  // Put back because later tests use the same employee.
  staffOf(beautician).status = 'NORMAL'
})

test('employees who have helped in another shop can be chosen there', async () => {
  const { content } = await ask<{ helpUser: HelpUserEntry[] }>(owner, `GET /cashier/${lanxin}/metadata?modules=helpUser`)
  const [helper] = content.helpUser
  // `shopId` is the shop where the employee helped, `userShopId` the one she belongs to.
  expect(helper!.shopId).not.toBe(helper!.userShopId)
  expect(salon.staff.get(helper!.userId)!.shopId).toBe(helper!.userShopId)
})

test('a search for logs of today finds a log about an earlier visit', async () => {
  // A log without a `consumeTime` gives NaN here, which is never smaller, so only logs with a
  // visit more than five days ago qualify.
  const log = salon.logs.where(each => each.userId === staffOf(beautician).id && Number(each.consumeTime) < midnight(now, -5))[0]!
  // Only the day of writing becomes today. The visit stays in the past, so a search by the day of
  // the visit would miss this log.
  log.createTs = now
  const today = formatDay(now)
  const search = { shopId: '11', startTime: String(midnight(now)), endTime: String(midnight(now, 1) - 1), logTplParamKeys: '-1' }
  const query = new URLSearchParams({ ...search, logTplParamValues: `${today}/${today}`, pageSize: '100' })
  const { content } = await ask<ServiceLog[]>(owner, `GET ${customerPath}/log?${query}`)
  expect(content.map(({ id }) => id)).toContain(log.id)
})

test('the plan of a booking with saved phases follows the booked services', () => {
  const booking = salon.reservations.where(({ customerId, property }) => !!customerId && property.length === 1)[0]!
  saveDayPlan(salon, booking, { viTags: ['VI-XSQ'] })
  // Assigns a new list in which the one service stands twice, after the phases have been saved.
  booking.property = [...booking.property, booking.property[0]!]
  // The tags come from the saved plan, the two services from the booking as it is now. A plan that
  // had kept its services when saved would still have one.
  expect(findDayPlan(salon, booking)).toMatchObject({ viTags: ['VI-XSQ'], serviceItems: { length: 2 } })
})
