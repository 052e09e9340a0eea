import { findBookedTime } from '../appointments/availability'
import { cardTypes, servicesOf } from '../config/catalogue'
import { findMemberStage, paidIn } from '../customers/customer-totals'
import type { EpochMs } from '@/core/wire'
import { addUp } from '../salon/figures'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { createStaffFinder } from '../salon/staff'
import { day, hour, midnight, minute } from '../salon/time'
import { chooseServices, createBookings, toAddedItem } from './bookings'
import { hasDayOff } from './days-off'
import type { SimulatedCustomer } from './simulated-customer'
import type { DemoStep } from './step'
import { createVisits } from './visits'

const daysBack = 600
const daysAhead = 7
/**
 * Number of days over which the first simulated visits of older customers are spread, so that their courses don't all end at the same time.
 */
const firstVisits = 235
const bookedDaysKept = 45
const opening = 10 * hour
const closing = 21 * hour

/** Simulates the visits and purchases of the last 20 months, and adds bookings for the coming week. */
export const simulateVisits: DemoStep = (salon, random, now) => {
  const visits = createVisits(salon, random, now)
  const book = createBookings(salon, random, now)
  const today = midnight(now)
  const plannedVisits: SimulatedCustomer[][] = Array.from({ length: daysBack + daysAhead + 1 }, () => [])
  const planVisit = (simulated: SimulatedCustomer, place: number) => plannedVisits[place]?.push(simulated)

  /**
   * Plans the first visit of most customers who have an adviser and a beautician. Customers who registered before the first simulated day
   * are already members, and some have a card.
   */
  function planFirstVisits() {
    const byNo = createStaffFinder(salon.staff)
    for (const customer of salon.customers.values()) {
      const adviser = byNo(customer.shopId, customer.distributionUserNo)
      const beautician = byNo(customer.shopId, customer.distributionSubUserNo)
      random.restart(customer.id)
      if (!adviser || !beautician || customer.isInvalid === 'Y' || random.chance(0.1)) continue

      const simulated: SimulatedCustomer = {
        customer,
        courses: [],
        adviser,
        beautician,
        favourite: random.pick(servicesOf(adviser.departmentNo)),
      }
      const firstDay = daysBack - Math.round((today - customer.createTs) / day)
      if (firstDay > 0) {
        planVisit(simulated, firstDay)
      } else {
        customer.stage = 'MEMBER'
        if (random.chance(0.35)) visits.sellCard(simulated, customer.createTs + random.between(2, 9) * hour)
        planVisit(simulated, random.between(0, firstVisits))
      }
    }
  }

  /**
   * Simulates the planned visits of a day, and plans the customers' next visits. Visits for which the beautician has no time are moved to
   * the next day.
   */
  function simulateDay(place: number) {
    const date = midnight(now, place - daysBack)
    const isKept = date >= today - bookedDaysKept * day
    // The further ahead a day is, the fewer bookings it has.
    const booked = 1 - Math.max(0, place - daysBack) / (daysAhead + 2)
    const freeFrom = new Map<Staff, number>()

    for (const simulated of plannedVisits[place]!) {
      const { beautician, customer, favourite } = simulated
      // These random numbers don't depend on earlier ones, so that the data is the same whenever the server starts.
      random.restart(customer.id, place)
      const from = (freeFrom.get(beautician) ?? opening) + random.pick([0, 30, 60, 120, 180]) * minute
      const property = date < today ? [toAddedItem(favourite)] : chooseServices(simulated, date)
      const until = from + findBookedTime(salon, customer.shopId!, property)
      if (hasDayOff(beautician.id, date, now) || until > closing) {
        planVisit(simulated, place + 1)
        continue
      }
      freeFrom.set(beautician, until)

      const start = date + from
      const end = date + until
      const visit = { start, end, property }
      if (start > now) {
        if (random.chance(booked)) book(simulated, visit, 'NORMAL')
      } else if (random.chance(0.04)) {
        if (isKept) book(simulated, visit, random.pick(['CANCEL', 'EXPIRED']))
        planVisit(simulated, place + 1)
      } else {
        const bill = visits.serve(simulated, start, end)
        // A visit only had a booking if the customer's own beautician served the customer.
        const isBooked = bill.consumeList[0]!.billUserList[0]!.userId === beautician.id
        if (isKept && isBooked) book(simulated, visit, bill.settledTime ? 'SETTLED' : 'BILL', bill)
        const staysAway = random.chance(customer.stage === 'TRIAL' ? 0.5 : customer.serviceCycle / 1500)
        if (!staysAway) planVisit(simulated, place + Math.max(3, customer.serviceCycle + random.between(-3, 3)))
      }
    }
  }

  planFirstVisits()
  for (let place = 0; place < plannedVisits.length; place++) simulateDay(place)
  updateClasses(salon, now)
}

/**
 * Sets the total and the grade of each customer, calculated from the simulated bills and cards. Also sets the class of customers with
 * bills, and the stage of members.
 */
function updateClasses(salon: Salon, now: EpochMs) {
  const bills = salon.bills.groupBy(({ customerId }) => customerId)
  const cards = new Map(salon.cards.toJSON().map(card => [card.customerId, card]))
  const coursesOf = salon.propertys.groupBy(course => course.customerId)

  for (const customer of salon.customers.values()) {
    const card = cards.get(customer.id)
    if (customer.stage === 'MEMBER') customer.stage = findMemberStage(card ? [card] : [], coursesOf.get(customer.id) ?? [])

    const own = bills.get(customer.id) ?? []
    const amount = addUp(own, { from: midnight(now, -365), until: now }).cash
    customer.consumeTotal = paidIn(own)
    if (own.length) customer.classifyCode = amount >= 2_000_000 ? 'VALUE_A' : amount >= 500_000 ? 'VALUE_B' : 'VALUE_C'
    customer.gradeNo = cardTypes.find(type => type.id === card?.cardTypeId)?.no
  }
}
