/*
 * Goes through the customers and records what is noticeable about each: a long absence or a recent
 * return, a birthday, a card grade at risk, and courses or a coupon that run out. Lookups by
 * customer are built once at the start, so cards, courses and bills must already be in the salon.
 * The functions then pass events to `notice` or `noticeOver`, and follow-up tasks to `remind` with
 * the id of their event. Coupons are the exception: they are created here, just before they are
 * examined.
 */
import type { EpochMs } from '@/core/wire'
import { cardTypes, coupons } from '../salon/config/catalogue'
import { danger } from '../salon/config/models'
import { createCustomerCoupon } from '../salon/coupons'
import { addUp } from '../salon/figures'
import type { Customer, CustomerCoupon } from '../salon/records'
import { day, midnight, monthAndDay } from '../salon/time'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'

/** After so many days without a visit the system speaks up, and again; in the end it leaves her alone. */
const absences = [60, 90]
/**
 * Beyond this many days, neither an event nor a to-do is added.
 */
const givenUpAfter = 180
/** So many days before their end it speaks of a grade, of what she has bought, and of a coupon. */
const gradeWarning = 30
const rightsWarning = 30
const couponWarning = 7

/**
 * Returns the month and day of each date from `from` to `until`, both included, so the position in
 * the list tells the distance from today.
 */
const nearDays = (now: EpochMs, from: number, until: number) =>
  Array.from({ length: until - from + 1 }, (_, index) => monthAndDay(midnight(now, from + index)))

/** What the system notices about customers by itself: who stays away, has a birthday, runs out of what she bought. */
export const addEvents: DemoStep = (salon, random, now) => {
  const { notice, noticeOver, remind } = createToDos(salon, random, now)
  const today = midnight(now)
  const soon = (days: number) => midnight(now, random.between(0, days))
  const birthdays = nearDays(now, -3, 7)
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const courses = salon.propertys.groupBy(course => course.customerId)
  const bills = salon.bills.groupBy(bill => bill.customerId)

  function noticeAbsence(customer: Customer) {
    const { lastServiceTime = now, lastServiceBillId } = customer
    // Rounding evens out the hour by which a span of days can differ when the clocks change.
    const absent = Math.round((today - midnight(lastServiceTime)) / day)
    // Picks the highest limit that has been passed: 60 days give none, 61 to 90 give 60, and 91 or
    // more give 90. This needs `absences` in ascending order.
    const days = absences.filter(each => each < absent).at(-1)
    if (!days) return noticeReturn(customer, lastServiceTime)
    if (absent > givenUpAfter) return
    const event = notice(customer, 'SERVICE', midnight(lastServiceTime, absences[0] + 1), { lastServiceTime })
    const type = days === absences[0] ? 'SERVICE_WARN' : 'SERVICE_DANGER'
    // The to-do dates from the day after the limit in `days` was passed, while the event above
    // starts after the first limit.
    const createTs = midnight(lastServiceTime, days + 1)
    // A to-do can't be due before it exists. After 62 days without a visit it was created
    // yesterday, so a draw of -3 is raised to yesterday.
    const due = Math.max(createTs, midnight(now, random.between(-3, 3)))
    remind(customer, type, due, { eventId: event.id, lastServiceBillId, createTs, ext: { days } })
  }

  /** She has come after all, a few days ago. */
  function noticeReturn(customer: Customer, cameBack: EpochMs) {
    // Only returns since midnight three days ago count, which also drops customers who are at no
    // limit yet but came earlier.
    if (cameBack < midnight(now, -3)) return
    const visits = (bills.get(customer.id) ?? []).filter(bill => bill.consumeList.length && bill.submitTime < cameBack)
    const lastServiceTime = visits.at(-1)?.submitTime
    // If there is no earlier visit, this is 61 days ahead and no event is added. Otherwise the
    // event covers day 61 after the earlier visit until the return.
    const from = midnight(lastServiceTime ?? now, absences[0] + 1)
    if (from < cameBack) noticeOver(customer, 'SERVICE', [from, cameBack], '顾客已到店，事件自动完成', { lastServiceTime })
  }

  function noticeBirthday(customer: Customer) {
    const { birthType, birthYear, birthDay: date = '' } = customer
    // The list begins three days ago, hence the 3. A date outside it gives -4 and is dropped.
    const days = birthdays.indexOf(date) - 3
    if (birthType === 'L' || days < -3) return
    const birthDay = new Date(`${birthYear}/${date.replace('-', '/')}`).getTime()
    // The event opens a week before the birthday: for one in two days, it opened five days ago.
    // The 7 matches the end of `birthdays`.
    const from = midnight(now, days - 7)
    // A past birthday closes its event at the following midnight, so yesterday's ended as today
    // began.
    if (days < 0) return noticeOver(customer, 'BIRTH', [from, midnight(now, days + 1)], '顾客生日已过，事件自动完成', { birthDay })
    remind(customer, 'BIRTH', midnight(now, days), { eventId: notice(customer, 'BIRTH', from, { birthDay }).id })
  }

  function noticeRights(customer: Customer, coupon?: CustomerCoupon) {
    const left = (courses.get(customer.id) ?? []).filter(course => course.times > 0 && course.invalidTime! > now)
    const propertyTimes = left.reduce((sum, course) => sum + course.times, 0)
    const cardBalance = cards.get(customer.id)?.balance ?? 0
    // All three must hold: the stage, a low balance and at most one use left.
    if (customer.stage === 'DANGER' && cardBalance < danger.ltBalance && propertyTimes < 2) {
      const event = notice(customer, 'RIGHTS', midnight(customer.lastServiceTime ?? now), { cardBalance, propertyTimes })
      const ext = { customerAmount: cardBalance, customerPropertyTimes: propertyTimes }
      remind(customer, 'RIGHTS', soon(3), { eventId: event.id, ext })
    }

    // `filter` makes a new list, so sorting leaves `left` as it is. The order matters, as the
    // first course supplies the date below.
    const propertys = left.filter(course => course.invalidTime! < now + rightsWarning * day).sort((a, b) => a.invalidTime! - b.invalidTime!)
    const isEnding = coupon?.status === 'UN_USE' && coupon.invalidEndTime > now && coupon.invalidEndTime < now + couponWarning * day
    if (!propertys.length && !isEnding) return
    // One event covers everything that is ending. The earliest course sets its date, even if the
    // coupon ends sooner; the coupon's date counts only without courses.
    const rightsInvalidTime = propertys[0]?.invalidTime ?? coupon!.invalidEndTime
    const ext = { rightsInvalidTime, propertys, coupons: isEnding ? [coupon] : [] }
    const event = notice(customer, 'RIGHTS_REMIND', midnight(rightsInvalidTime, propertys.length ? -rightsWarning : -couponWarning), { ext })
    remind(customer, 'RIGHTS_REMIND', soon(5), { eventId: event.id, ext })
  }

  /** A card's grade holds for a year at a time; who hasn't spent the card's price by then loses it. */
  function noticeGrade(customer: Customer) {
    const card = cards.get(customer.id)
    if (!card) return
    const began = new Date(card.createTs)
    const ends = new Date(today)
    // Moves the card's day and month into this year, and the next line adds a year if that is
    // past. A card of 29 February gets 1 March in other years.
    ends.setMonth(began.getMonth(), began.getDate())
    if (ends.getTime() < today) ends.setFullYear(ends.getFullYear() + 1)
    const endTime = ends.getTime()
    const startTime = new Date(endTime).setFullYear(ends.getFullYear() - 1)
    const amount = addUp(bills.get(customer.id) ?? [], { from: startTime, until: now }).cash
    const needAmont = cardTypes.find(({ id }) => id === card.cardTypeId)!.price - amount
    // Adds nothing while the end is more than 30 days away, or once the spending has reached the
    // card's price.
    if (endTime > midnight(now, gradeWarning) || needAmont <= 0) return
    const ext = { startTime, endTime, amount, amountType: 'CASH_AMOUNT' }
    const more = { thresholdGradeRemind: gradeWarning, needType: 'KEEP_GRADE_LOW', needAmont }
    const event = notice(customer, 'GRADE_REMIND', midnight(endTime, -gradeWarning), { ext: { ...ext, ...more } })
    remind(customer, 'GRADE_REMIND', soon(5), { eventId: event.id, ext })
  }

  function giveCoupon(customer: Customer) {
    const given = midnight(now, -random.between(0, 40))
    const coupon = salon.customerCoupons.add(createCustomerCoupon(random.pick(coupons.slice(0, 5)), customer.id, given, random.between))
    // The mall's orders aren't in the shops' books, so that only its coupons can be used without a trace there.
    if (random.chance(0.3) && coupon.couponRule.isEnableMall === 'Y') coupon.status = 'USED'
    return coupon
  }

  for (const customer of salon.customers.values()) {
    if (!customer.users.length || customer.isInvalid === 'Y') continue
    // Gives each customer a separate run of random numbers, so a change to one customer's draws
    // leaves the others alone.
    random.restart(customer.id)
    noticeAbsence(customer)
    noticeBirthday(customer)
    noticeGrade(customer)
    noticeRights(customer, random.chance(0.2) ? giveCoupon(customer) : undefined)
  }
}
