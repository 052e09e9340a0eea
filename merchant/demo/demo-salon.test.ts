// @vitest-environment node
import { expect, test } from 'vitest'
import { findSampleBills } from '../controls/sample-bills'
import { workOf } from '../targets/counted-work'
import { calculateCustomerTargets } from '../targets/customer-targets'
import { assetHistory } from '../customers/histories/assets'
import { cardHistory } from '../customers/histories/cards'
import { debtsOf, repaymentsOf } from '../customers/histories/debts'
import { kindsOfItem, purchasesOf } from '../customers/histories/purchases'
import { addUp } from '../salon/figures'
import { total } from '../salon/payments'
import type { Bill, BillPayment, DebtRecord } from '../salon/records'
import { firstOf, Table } from '../salon/table'
import { day, midnight, minute } from '../salon/time'
import { services } from '../config/catalogue'
import { openSalons } from './demo-salon'
import { lanxin } from './people'

/**
 * Months count from zero, so this is 18 March, 15:05 local time. A fixed mid-afternoon time leaves
 * bookings of the day on both sides of it.
 */
const now = new Date(2026, 2, 18, 15, 5).getTime()
/**
 * Built once and shared by the tests that need the full data, so a test that changed its records
 * would affect the ones after it.
 */
const salon = openSalons(now).get(lanxin)!
/**
 * Builds a new salon at each call, which lets a test compare different start times.
 */
const openSmall = (time: number) => openSalons(time, 'small').get(lanxin)!
const today = midnight(now)

test('the demo data is the same every day, with later dates', () => {
  const [thisDay, nextDay] = [openSmall(now), openSmall(now + day)]
  // Keeps only values without dates, since the dates are expected to differ between the two
  // salons.
  const brief = (each: typeof salon) =>
    each.bills
      .toJSON()
      .slice(0, 3000)
      .map(bill => [bill.customerId, bill.amount, bill.consumeList[0]?.worth])
  expect(brief(nextDay)).toEqual(brief(thisDay))
  const { id, submitTime } = firstOf(thisDay.bills.toJSON())
  // The same bill id must exist in both salons, moved by exactly one day.
  expect(nextDay.bills.get(id)!.submitTime).toBe(submitTime + day)
})

test('the time of the start changes states, but not the visitors of the day', () => {
  // The status is left out of the key because it depends on the time of the start. Sorting below
  // makes the comparison independent of the order in which bookings were added.
  const visitors = (each: typeof salon) =>
    new Set(
      each.reservations
        .where(booking => booking.startTime >= today && booking.startTime < today + day)
        .map(booking => `${booking.customerId} ${booking.startTime}`),
    )
  expect([...visitors(openSmall(today + 1))].sort()).toEqual([...visitors(openSmall(now))].sort())
})

test('each shop has a settled booking with a bill of its day, also before it opens', () => {
  // One millisecond after midnight, six in the morning and mid-afternoon.
  for (const time of [today + 1, today + 6 * 3_600_000, now]) {
    const { reservations, bills, shops } = openSmall(time)
    const settled = reservations.where(({ status, startTime }) => status === 'SETTLED' && midnight(startTime) === today)
    // The set counts a shop once, however many settled bookings it has, so the sizes only match if
    // no shop is without one.
    expect(new Set(settled.map(({ shopId }) => shopId)).size).toBe(shops.length)
    for (const { billId, customerId } of settled) {
      const bill = bills.get(billId!)!
      expect([bill.customerId, midnight(bill.submitTime), bill.consumeList.length > 0, !!bill.settledTime]).toEqual([
        customerId,
        today,
        true,
        true,
      ])
    }
  }
})

test('visits that took place don’t appear as missed or cancelled bookings', () => {
  const { reservations, bills } = openSmall(today + 20 * 3_600_000)
  const missed = reservations.where(
    ({ status, startTime }) => ['CONSULT', 'EXPIRED', 'CANCEL'].includes(status) && midnight(startTime) === today,
  )
  // All three states must occur, otherwise the loop below could pass without having checked them.
  expect(new Set(missed.map(({ status }) => status)).size).toBe(3)
  for (const { customerId, startTime } of missed)
    expect(bills.where(bill => bill.customerId === customerId && bill.submitTime === startTime)).toEqual([])
})

test('bookings lie in the slots of their shop, and future ones last at least as long as their services', () => {
  // Slot lengths in minutes, in the order of the salon's shops. A further shop needs an entry
  // here.
  const slots = [15, 15, 30]
  const misplaced = salon.reservations.where(({ shopId, startTime, endTime, status, property }) => {
    const slot = slots[salon.shops.findIndex(({ id }) => id === shopId)]! * minute
    const needed = property.reduce((sum, { id }) => sum + services.find(service => service.id === id)!.minutes * minute, 0)
    // Services of 60 and 45 minutes need 105 minutes, so with slots of 30 minutes the booking must
    // last at least 120. Only bookings in the state NORMAL are held to this length.
    return startTime % slot > 0 || endTime % slot > 0 || (status === 'NORMAL' && endTime - startTime < needed)
  })
  expect(misplaced).toEqual([])
  // Makes sure that the sum of several services is really put to the test.
  expect(salon.reservations.where(({ property }) => property.length > 1).length).toBeGreaterThan(0)
})

test('no money is lost between bills, courses and cards', () => {
  const used = new Map<number, number>()
  // Adds up what the bills have consumed of each course. A course sold for 100000 with lines worth
  // 30000 must have a balance of 70000.
  for (const line of salon.bills.toJSON().flatMap(bill => bill.consumeList)) {
    used.set(line.customerPropertyId, (used.get(line.customerPropertyId) ?? 0) + line.worth)
  }
  for (const course of salon.propertys.values()) {
    // Only courses: deposited goods count as income when they are sold, not when they are taken home.
    if (course.isDeposit === 'N') expect((used.get(course.id) ?? 0) + course.balanceAmount).toBe(course.totalPrice)
    expect(course.times).toBeGreaterThanOrEqual(0)
  }
  for (const card of salon.cards.values()) expect(card.balance).toBeGreaterThanOrEqual(0)
  for (const bill of salon.bills.values()) {
    // Later repayments, transfers and waivers are appended to the original bill and would count
    // the debt twice. Plain DEBT has no underscore and still counts: 600 in cash and 400 as DEBT
    // make a bill of 1000, even after the 400 have been repaid.
    const isSettledLater = ({ isRepayment, payType }: BillPayment) => isRepayment || /^DEBT_/.test(payType)
    if (bill.status === 'CANCEL') continue
    const paid = bill.billPaymentList.filter(payment => !payment.status && !isSettledLater(payment))
    expect(total(paid)).toBe(bill.amount)
  }
})

test('all histories add up to the customer’s balances and debts', () => {
  const bills = salon.bills.groupBy(({ customerId }) => customerId)
  const cards = salon.cards.groupBy(({ customerId }) => customerId)
  const assets = salon.propertys.groupBy(({ customerId }) => customerId)
  // The last 30 days up to the start, used for the comparison of targets at the end of the loop.
  const month: [number, number] = [midnight(now, -30), now]
  for (const customer of salon.customers.values()) {
    const { id } = customer
    // Passes a salon that contains only the customer's own bills, which makes the calculation much faster.
    const ownData = { ...salon, bills: new Table<Bill>(0) }
    for (const bill of bills.get(id) ?? []) ownData.bills.set(bill.id, bill)

    const held = cards.get(id) ?? []
    const changes = cardHistory(ownData, id, held)
    for (const { id: cardId, balance, bonus } of held) {
      // The first match is taken as the latest state, so the history has to list the newest change
      // first.
      const last = changes.find(each => each.cardId === cardId)
      // The id is part of both sides so that a failure shows which customer is affected.
      expect([id, last?.balanceAfter, last?.bonusAfter]).toEqual([id, balance, bonus])
    }
    const bought = assets.get(id) ?? []
    for (const asset of bought.slice(0, 50)) {
      const last = firstOf(assetHistory(ownData, asset))
      const isUnlimited = asset.isUnLimitTimes === 'Y'
      // Deposited goods are compared by the pieces still in deposit, other assets by their
      // remaining times.
      expect([asset.id, last.depositTimesAfter ?? last.timesAfter]).toEqual([
        asset.id,
        isUnlimited ? last.timesAfter : (asset.depositTimes ?? asset.times),
      ])
    }
    const debts = debtsOf(ownData, id)
    for (const { id: debtId, sumDebt, remainingDebt } of debts) {
      const paid = repaymentsOf(ownData, id, debtId)!.reduce((sum, { amount = 0 }) => sum + amount, 0)
      // A debt of 500 with entries of 200 must leave 300. Entries without an amount count as zero.
      expect(sumDebt! - paid).toBe(remainingDebt)
    }
    const owed = debts.reduce((sum, { remainingDebt = 0 }) => sum + remainingDebt, 0)
    // Compares two independent sources: the debts derived from bills and the debt stored with each
    // asset.
    expect([id, owed]).toEqual([id, bought.reduce((sum, { debt }) => sum + debt, 0)])
    for (const { id: billId, amount } of purchasesOf(ownData, id, [...kindsOfItem])) expect(amount).toBe(salon.bills.get(billId!)!.amount)
    for (const { userId, positionNo, perf, consumePerf } of calculateCustomerTargets(ownData, customer, month)) {
      // Limits the general figures to the work that counts for this employee in this position, so
      // that both calculations cover the same share of the bills.
      const work = workOf({ staff: salon.staff.get(userId)!, positionNo })
      const { cash, consume } = addUp(ownData.bills.values(), { from: month[0], until: month[1], ...work })
      expect([id, perf, consumePerf]).toEqual([id, cash, consume])
    }
  }
})

test('repayments never exceed the debt', () => {
  const sum = (records: DebtRecord[], isOfKind: (payment: BillPayment) => unknown) =>
    total(records.flatMap(record => record.billPaymentList).filter(isOfKind))
  for (const { billExtList } of salon.bills.toJSON().flatMap(bill => bill.purchaseList)) {
    // The first record belongs to the sale itself. Those after it hold repayments, transfers and
    // waivers, which together may not exceed the amount recorded as DEBT.
    const settled = sum(billExtList.slice(1), () => true)
    expect(settled).toBeLessThanOrEqual(sum(billExtList, payment => payment.payType === 'DEBT'))
  }
})

test('every kind of bill exists', () => {
  // Keeps the names of the kinds without a bill, so a failure lists what the demo data lacks.
  const missing = Object.entries(findSampleBills(salon)).filter(([, id]) => !id)
  expect(missing).toEqual([])
})

test('no to-do is finished before it was created, or before the start', () => {
  const finished = salon.actions.where(({ actionStatus }) => actionStatus === 'FINISHED')
  expect(finished.length).toBeGreaterThan(0)
  // A finished to-do without a finishing time gets 0 and fails the first check, as its creation
  // time is later.
  for (const { actionTime, createTs, finishTs = 0 } of finished) {
    expect(createTs).toBeLessThanOrEqual(finishTs)
    expect(Math.max(actionTime, finishTs)).toBeLessThanOrEqual(now)
  }
})

test('every kind of event and to-do exists', () => {
  const kinds = (salon.metadata.models.actionType as { code: string }[]).map(({ code }) => code)
  const known = new Set(salon.actions.toJSON().map(({ type }) => type))
  // These three kinds of entries aren't stored but created from bills and bookings.
  expect(kinds.filter(kind => !known.has(kind))).toEqual(['CONSUME', 'SERVICE', 'RESERVATION'])
  // The list is in alphabetical order to match the sorted result. A new type of unfinished event
  // in the demo data has to be added here.
  expect([...new Set(salon.events.where(each => each.eventStatus === 'UNFINISHED').map(({ eventType }) => eventType))].sort()).toEqual([
    'ASSESSMENT',
    'BIRTH',
    'GRADE_REMIND',
    'RIGHTS',
    'RIGHTS_REMIND',
    'SERVICE',
  ])
})

test('the figures of the merchant are the sum of its shops and of its employees', () => {
  // Seven days that end at midnight, so the unfinished day of the start stays out of the figures.
  const time = { from: today - 7 * day, until: today }
  const whole = addUp(salon.bills.values(), time)
  // Each scope adds its own filter to the same period, one shop or one employee at a time.
  const parts = (scopes: object[]) => scopes.map(scope => addUp(salon.bills.values(), { ...time, ...scope }))
  const add = (figures: ReturnType<typeof parts>, name: 'cash' | 'card' | 'consume' | 'customerTimes') =>
    figures.reduce((sum, each) => sum + each[name], 0)
  const shops = parts(salon.shops.map(shop => ({ shopId: shop.id })))
  const staff = parts(salon.staff.toJSON().map(each => ({ userIds: [each.id] })))
  for (const name of ['cash', 'card', 'consume', 'customerTimes'] as const) {
    // Without this check, figures that are all zero would also count as equal.
    expect(whole[name]).toBeGreaterThan(0)
    expect([add(shops, name), add(staff, name)]).toEqual([whole[name], whole[name]])
  }
})

test('no employee and no bed is booked twice at the same time', () => {
  const booked = salon.reservations.toJSON().sort((a, b) => a.startTime - b.startTime)
  for (const key of ['userId', 'bedId'] as const) {
    // As the bookings are sorted by start, the end of the previous one is enough to find an
    // overlap. A booking until 11:00 may be followed by one from 11:00, but not from 10:45.
    const busyUntil = new Map<unknown, number>()
    // Bookings without an employee or bed are skipped, since they would otherwise all share one
    // key and seem to collide.
    for (const booking of booked.filter(each => each[key])) {
      expect(busyUntil.get(booking[key]) ?? 0).toBeLessThanOrEqual(booking.startTime)
      busyUntil.set(booking[key], booking.endTime)
    }
  }
})
