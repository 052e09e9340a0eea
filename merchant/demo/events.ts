/*
 * Derives follow-up events and to-dos from the visits, cards, courses and bookings that the salon
 * already holds. It first indexes those records by customer, then goes through the customers once
 * and hands each to the functions for absence, birthday, grade and benefits, which write through
 * `createToDos`. The step therefore has to run after those that add customers, cards, courses,
 * bills and reservations. Limits come from `eventRules`, and dates are relative to `now`.
 */
import type { EpochMs } from '@/core/wire'
import { cardTypes, coupons } from '../config/catalogue'
import { createCustomerCoupon } from '../customers/coupons'
import { addUpRemaining } from '../follow-ups/current-facts'
import { eventRules } from '../follow-ups/event-rules'
import { addUp } from '../salon/figures'
import type { Customer, CustomerCoupon } from '../salon/records'
import { day, daysBetween, midnight, monthAndDay } from '../salon/time'
import type { DemoStep } from './step'
import { createToDos } from './to-dos'

/**
 * Both ends are included, and index 0 is the day `from`. From -3 to 7 gives 11 dates, with today
 * at index 3.
 */
const datesAround = (now: EpochMs, from: number, until: number) =>
  Array.from({ length: until - from + 1 }, (_, index) => monthAndDay(midnight(now, from + index)))

/** Adds the events that the system would have created for each customer, such as long absences and birthdays, with their to-dos. */
export const addEvents: DemoStep = (salon, random, now) => {
  const { addEvent, addFinishedEvent, addToDo } = createToDos(salon, random, now)
  const today = midnight(now)
  const soon = (days: number) => midnight(now, random.between(0, days))
  const birthdays = datesAround(now, -3, eventRules.birthdayWarning)
  // Holds one card per customer; of several, the last in the table would win.
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const courses = salon.propertys.groupBy(course => course.customerId)
  const bills = salon.bills.groupBy(bill => bill.customerId)
  // Counts from midnight, so a booking for earlier today is included.
  const bookings = salon.reservations.where(({ startTime, status }) => startTime >= today && status !== 'CANCEL')
  const booked = new Set(bookings.map(({ customerId }) => customerId))

  function addAbsenceEvent(customer: Customer) {
    const { lastServiceTime = now, lastServiceBillId, stage } = customer
    const absentDays = daysBetween(lastServiceTime, today)
    if (absentDays <= eventRules.longAbsence) return addReturnEvent(customer, lastServiceTime)
    // The system creates events about a long absence only for members, not for people who have just tried a service.
    if (stage === 'TRIAL' || stage === 'POTENTIAL') return
    // The event starts on the first day beyond the limit: with a limit of 60, that is 61 days
    // after the last visit.
    const event = addEvent(customer, 'SERVICE', midnight(lastServiceTime, eventRules.longAbsence + 1), { lastServiceTime })
    // A customer who has already booked keeps the event but gets no to-do.
    if (booked.has(customer.id)) return
    const type = absentDays > eventRules.veryLongAbsence ? 'SERVICE_DANGER' : 'SERVICE_WARN'
    // The event doesn't contain the date of the last visit. The app calculates it from `createTs` and `days`.
    const fields = { createTs: today, ext: { days: absentDays - 1 } }
    addToDo(customer, type, soon(3), { eventId: event.id, lastServiceBillId, ...fields })
  }

  function addReturnEvent(customer: Customer, cameBack: EpochMs) {
    if (cameBack < midnight(now, -3)) return
    // Bills without consumed items aren't visits. Taking the last one as the latest visit relies
    // on the bills being in order of time.
    const visits = (bills.get(customer.id) ?? []).filter(bill => bill.consumeList.length && bill.submitTime < cameBack)
    const lastServiceTime = visits.at(-1)?.submitTime
    // With a limit of 60, a gap of 100 days gives a finished event from day 61 until the return,
    // and a gap of 40 days gives none. Without an earlier visit, `from` lies in the future and the
    // check below fails.
    const from = midnight(lastServiceTime ?? now, eventRules.longAbsence + 1)
    if (from < cameBack) addFinishedEvent(customer, 'SERVICE', [from, cameBack], '顾客已到店，事件自动完成', { lastServiceTime })
  }

  function addBirthdayEvent(customer: Customer) {
    const { birthType, birthYear, birthDay: date = '' } = customer
    // Must match the -3 passed to `datesAround`: today gives 0, yesterday -1, and a date that
    // isn't in the list -1 - 3 = -4, which the next line rejects.
    const days = birthdays.indexOf(date) - 3
    if (birthType === 'L' || days < -3) return
    // This is the date of birth, with the year of birth, not this year's birthday.
    const birthDay = new Date(`${birthYear}/${date.replace('-', '/')}`).getTime()
    const from = midnight(now, days - eventRules.birthdayWarning)
    if (days < 0) return addFinishedEvent(customer, 'BIRTH', [from, midnight(now, days + 1)], '顾客生日已过，事件自动完成', { birthDay })
    addToDo(customer, 'BIRTH', midnight(now, days), { eventId: addEvent(customer, 'BIRTH', from, { birthDay }).id })
  }

  function addBenefitEvents(customer: Customer, coupon?: CustomerCoupon) {
    const left = (courses.get(customer.id) ?? []).filter(course => course.times > 0 && course.invalidTime! > now)
    // `flat` turns a missing card into an empty list and a found one into a list of one.
    const { cardBalance, propertyTimes } = addUpRemaining([cards.get(customer.id) ?? []].flat(), left, now)
    if (customer.stage === 'DANGER' && propertyTimes < eventRules.fewUses) {
      const event = addEvent(customer, 'RIGHTS', midnight(customer.lastServiceTime ?? now), { cardBalance, propertyTimes })
      const ext = { customerAmount: cardBalance, customerPropertyTimes: propertyTimes }
      addToDo(customer, 'RIGHTS', soon(3), { eventId: event.id, ext })
    }

    const propertys = left.filter(course => course.invalidTime! < now + eventRules.rightsWarning * day)
    const isEnding =
      coupon?.status === 'UN_USE' && coupon.invalidEndTime > now && coupon.invalidEndTime < now + eventRules.couponWarning * day
    const coupons = isEnding ? [coupon] : []
    // Rounding to midnight lets benefits that end at 10:00 and 18:00 on the same day share one
    // event.
    const dates = [...propertys.map(each => each.invalidTime!), ...coupons.map(each => each.invalidEndTime)].map(time => midnight(time))
    // The app shows one date for all benefits of an event, so each date has its own event.
    for (const date of new Set(dates.sort((a, b) => a - b))) {
      const ext = {
        propertys: propertys.filter(each => midnight(each.invalidTime!) === date),
        coupons: coupons.filter(each => midnight(each.invalidEndTime) === date),
      }
      // If a course and the coupon end on the same date, the warning period of courses applies to
      // both.
      const warning = ext.propertys.length ? eventRules.rightsWarning : eventRules.couponWarning
      const event = addEvent(customer, 'RIGHTS_REMIND', midnight(date, -warning), { ext })
      addToDo(customer, 'RIGHTS_REMIND', soon(5), { eventId: event.id, ext })
    }
  }

  /**
   * Adds an event and a to-do if the customer will soon lose the grade of a card. Customers lose this grade after a year in which they
   * spend less than the card's price.
   */
  function addGradeEvent(customer: Customer) {
    const card = cards.get(customer.id)
    if (!card) return
    const began = new Date(card.createTs)
    const ends = new Date(today)
    // Finds the next anniversary of the card. For a card of 10 May, it is 10 May this year if
    // today is 3 March, and 10 May next year if today is 1 June. An anniversary that falls on
    // today isn't moved.
    ends.setMonth(began.getMonth(), began.getDate())
    if (ends.getTime() < today) ends.setFullYear(ends.getFullYear() + 1)
    const endTime = ends.getTime()
    const startTime = new Date(endTime).setFullYear(ends.getFullYear() - 1)
    const amount = addUp(bills.get(customer.id) ?? [], { from: startTime, until: now }).cash
    // At a price of 5000 and 3200 spent since `startTime`, 1800 is missing. Zero or less means
    // that the grade is kept. The card's type must be in the catalogue.
    const needAmont = cardTypes.find(({ id }) => id === card.cardTypeId)!.price - amount
    if (endTime > midnight(now, eventRules.gradeWarning) || needAmont <= 0) return
    const ext = { startTime, endTime, amount, amountType: 'CASH_AMOUNT' }
    const missing = { thresholdGradeRemind: eventRules.gradeWarning, needType: 'KEEP_GRADE_LOW', needAmont }
    const event = addEvent(customer, 'GRADE_REMIND', midnight(endTime, -eventRules.gradeWarning), { ext: { ...ext, ...missing } })
    addToDo(customer, 'GRADE_REMIND', soon(5), { eventId: event.id, ext })
  }

  function addCoupon(customer: Customer) {
    const received = midnight(now, -random.between(0, 40))
    const coupon = salon.customerCoupons.add(createCustomerCoupon(random.pick(coupons.slice(0, 5)), customer.id, received, random.between))
    // Only coupons of the mall can be used without a bill, because the shops' bills don't contain orders of the mall.
    if (random.chance(0.3) && coupon.couponRule.isEnableMall === 'Y') coupon.status = 'USED'
    return coupon
  }

  for (const customer of salon.customers.values()) {
    if (!customer.users.length || customer.isInvalid === 'Y') continue
    // Restarting with the customer's id keeps the number of draws for one customer from shifting
    // the results of the next. Within a customer, the order of the calls still matters.
    random.restart(customer.id)
    addAbsenceEvent(customer)
    addBirthdayEvent(customer)
    addGradeEvent(customer)
    // The coupon is created before `addBenefitEvents` runs, so its draws come before those for the
    // to-dos.
    addBenefitEvents(customer, random.chance(0.2) ? addCoupon(customer) : undefined)
  }
}
