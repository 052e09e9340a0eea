import { cardTypes, services } from '../salon/config/catalogue'
import { danger } from '../salon/config/models'
import { addUp } from '../salon/figures'
import type { Bill, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findByNo } from '../salon/staff'
import { day, hour, midnight, minute } from '../salon/time'
import { createBookings } from './bookings'
import type { SimulatedCustomer } from './simulated-customer'
import type { DemoStep } from './step'
import { createVisits } from './visits'

const daysBack = 365
const daysAhead = 7
/** How long past bookings stay in the book. */
const bookedDaysKept = 45
const opening = 10 * hour
const closing = 21 * hour

const isForBody = (type: string) => type === 'BODY' || type === 'WELL'

/**
 * Lives through the last year and the coming week, day by day: customers come when they are due, at a time when their
 * beautician is free, use up what they bought and buy again. What would lie in the future is a booking.
 */
export const simulateYear: DemoStep = (salon, random, now) => {
  const visits = createVisits(salon, random, now)
  const book = createBookings(salon, random, now)
  const today = midnight(now)
  /** Who is due on which day, counted from a year ago. */
  const due: SimulatedCustomer[][] = Array.from({ length: daysBack + daysAhead + 1 }, () => [])
  const expect = (habit: SimulatedCustomer, place: number) => due[place]?.push(habit)

  function expectFirstVisits() {
    const byNo = findByNo(salon.staff)
    for (const customer of salon.customers.values()) {
      const adviser = byNo(customer.shopId, customer.distributionUserNo)
      const beautician = byNo(customer.shopId, customer.distributionSubUserNo)
      random.restart(customer.id)
      if (!adviser || !beautician || customer.isInvalid === 'Y' || random.chance(0.1)) continue

      const fitting = services.filter(each => isForBody(each.typeNo) === isForBody(adviser.departmentNo!))
      const habit: SimulatedCustomer = { customer, courses: [], adviser, beautician, favourite: random.pick(fitting) }
      const firstDay = daysBack - Math.round((today - customer.createTs) / day)
      if (firstDay > 0) {
        expect(habit, firstDay)
      } else {
        customer.stage = 'MEMBER'
        if (random.chance(0.35)) visits.hadCard(habit)
        expect(habit, random.between(0, customer.serviceCycle))
      }
    }
  }

  function liveThroughDay(place: number) {
    const date = midnight(now, place - daysBack)
    const isKept = date >= today - bookedDaysKept * day
    // The further away a day is, the fewer have booked it.
    const booked = 1 - Math.max(0, place - daysBack) / (daysAhead + 2)
    const freeFrom = new Map<Staff, number>()

    for (const habit of due[place]) {
      const { beautician, customer, favourite } = habit
      // What happens to her today must not depend on the hour at which the server starts.
      random.restart(customer.id, place)
      const from = (freeFrom.get(beautician) ?? opening) + random.pick([0, 30, 60, 120, 180]) * minute
      const until = from + favourite.minutes * minute
      const isFreeDay = (beautician.id + place) % 7 === 0
      if (isFreeDay || until > closing) {
        expect(habit, place + 1)
        continue
      }
      freeFrom.set(beautician, until)

      const start = date + from
      const end = date + until
      if (start > now) {
        if (random.chance(booked)) book(habit, start, end, 'NORMAL')
      } else if (random.chance(0.04)) {
        if (isKept) book(habit, start, end, random.pick(['CANCEL', 'EXPIRED']))
        expect(habit, place + 1)
      } else {
        const bill = visits.serve(habit, start, end)
        if (isKept) book(habit, start, end, bill.settledTime ? 'SETTLED' : 'BILL', bill)
        const staysAway = random.chance(customer.stage === 'TRIAL' ? 0.4 : 0.02)
        if (!staysAway) expect(habit, place + Math.max(3, customer.serviceCycle + random.between(-3, 3)))
      }
    }
  }

  expectFirstVisits()
  for (let place = 0; place < due.length; place++) liveThroughDay(place)
  reviewFiles(salon)
}

/** The money that bills have brought. What a card pays was counted when it came onto the card. */
export const paidIn = (bills: Bill[]) => addUp(bills, { from: 0, until: Infinity }).cash

/** What a year says of the customers: who is about to be lost, who is worth most, which card grants which grade. */
function reviewFiles(salon: Salon) {
  const bills = salon.bills.groupBy(({ customerId }) => customerId)
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const coursesOf = salon.propertys.groupBy(course => course.customerId)

  for (const customer of salon.customers.values()) {
    const card = cards.get(customer.id)
    const courses = coursesOf.get(customer.id) ?? []
    const times = courses.reduce((sum, course) => sum + course.times, 0)
    const holdsLittle = (card?.balance ?? 0) < danger.ltBalance && times < danger.ltTimes
    if (customer.stage === 'MEMBER' && holdsLittle) customer.stage = 'DANGER'

    const amount = paidIn(bills.get(customer.id) ?? [])
    customer.consumeTotal = amount
    customer.freeTag = courses.some(course => course.type === 'BONUS' && course.times > 0)
    if (amount) customer.classifyCode = amount >= 2_000_000 ? 'VALUE_A' : amount >= 500_000 ? 'VALUE_B' : 'VALUE_C'
    customer.gradeNo = cardTypes.find(type => type.id === card?.cardTypeId)?.no
  }
}
