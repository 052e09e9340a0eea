import type { EpochMs } from '@/core/wire'
import { createStaffShare, type Sale } from '../salon/bill-lines'
import { servicesOf } from '../config/catalogue'
import type { Bill, CustomerProperty, Staff, StaffShare } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day, midnight } from '../salon/time'
import { createBillWriter } from './bills'
import { hasDayOff } from './days-off'
import { createDebts } from './debts'
import { createMemberCards } from './member-cards'
import type { Random } from './random'
import { createRareBills } from './rare-bills'
import type { SimulatedCustomer } from './simulated-customer'
import { createTill } from './till'

export function createVisits(salon: Salon, random: Random, now: EpochMs) {
  const till = createTill(salon, random)
  const cards = createMemberCards(salon, random)
  const book = createBillWriter(salon, random)
  const { settle: settleDebt } = createDebts(salon, book, random)
  const bookRareBill = createRareBills({ till, cards, book, random })
  const advisers = salon.staff.where(each => !!each.groupUserNos)
  const beauticians = salon.staff.where(each => !!each.groupNo && !each.groupUserNos)

  function pickSeller({ adviser, beautician }: SimulatedCustomer, at: EpochMs): StaffShare {
    const seller = random.chance(0.01) ? random.pick(advisers) : random.chance(0.6) ? adviser : beautician
    return seller === beautician || hasDayOff(seller.id, at, now)
      ? createStaffShare(beautician, 'SECOND')
      : createStaffShare(seller, 'FIRST')
  }

  function sellCard(simulated: SimulatedCustomer, at: EpochMs) {
    const sale = { seller: pickSeller(simulated, at), at }
    const bill = book.open(simulated, simulated.card ? 'CARD_RECHARGE' : 'CARD_PURCHASE', at)
    book.addSale(bill, cards.sell(simulated, sale))
    bill.cardId = simulated.card!.id
    bill.settledTime = at
    // Some bills are entered a day after the payment.
    if (random.chance(0.05)) Object.assign(bill, { isFill: 'Y', consumeTime: at - day })
  }

  /**
   * Adds a course to the bill: a trial on the first visit, a whole course later, sometimes with a gift. Also updates the customer's stage
   * and debt.
   */
  function buyCourse(simulated: SimulatedCustomer, bill: Bill) {
    const { customer, favourite } = simulated
    const isTrial = customer.stage === 'POTENTIAL'
    const service = random.chance(0.7) ? favourite : random.pick(servicesOf(customer.departmentNo))
    const sale = { seller: pickSeller(simulated, bill.submitTime), at: bill.submitTime }
    const { sold, course } = till.sellCourse(simulated, service, { ...sale, type: isTrial ? 'TRIAL' : 'PURCHASE' })
    course.recordBillId = bill.id
    book.addSale(bill, sold)
    if (course.debt) simulated.debt = { sold, course, bill }
    if (!isTrial && random.chance(0.2)) addGift(simulated, bill, sale)

    if (isTrial) bill.isNewCustomer = 'Y'
    else if (customer.stage === 'TRIAL') bill.isNewMember = 'Y'
    customer.stage = isTrial ? 'TRIAL' : 'MEMBER'
    return course
  }

  function addGift(simulated: SimulatedCustomer, bill: Bill, sale: Sale) {
    if (random.chance(0.5)) return book.addSale(bill, till.giveGoods(sale))
    const { sold, course } = till.sellCourse(simulated, random.pick(servicesOf(simulated.customer.departmentNo)), {
      ...sale,
      type: 'BONUS',
    })
    course.recordBillId = bill.id
    book.addSale(bill, sold)
  }

  /**
   * Returns the employee who is credited with a service, usually the customer's beautician. For today's visits it is always this
   * beautician, so that the day's bookings are the same whenever the server starts.
   */
  function pickServer({ customer, adviser, beautician }: SimulatedCustomer, { id, submitTime }: Bill): StaffShare {
    const isAvailable = (staff: Staff) => submitTime < midnight(now) && !hasDayOff(staff.id, submitTime, now)
    const helper = id % 25 === 0 && beauticians.find(each => each.shopId !== customer.shopId && each.no === beautician.no)
    if (helper && isAvailable(helper)) return createStaffShare(helper, 'SECOND')
    return id % 10 === 1 && isAvailable(adviser) ? createStaffShare(adviser, 'FIRST') : createStaffShare(beautician, 'SECOND')
  }

  const findUsableCourse = ({ courses }: SimulatedCustomer, at: EpochMs): CustomerProperty | undefined =>
    courses.find(course => course.times > 0 && course.invalidTime! > at)

  return {
    sellCard,

    /** Simulates a visit. Returns its bill, which is still open if the visit hasn't ended yet. */
    serve(simulated: SimulatedCustomer, start: EpochMs, end: EpochMs): Bill {
      const { customer } = simulated
      const hasComeBefore = customer.stage !== 'POTENTIAL'
      if (hasComeBefore && !findUsableCourse(simulated, start) && random.chance(0.25)) sellCard(simulated, start)
      if (simulated.debt) simulated.debt = settleDebt(simulated, simulated.debt, start)
      else if (hasComeBefore && random.chance(0.01))
        bookRareBill(simulated, findUsableCourse(simulated, start), { seller: pickSeller(simulated, start), at: start })

      const bill = book.open(simulated, 'CONSUME', start)
      const used = till.use(findUsableCourse(simulated, start) ?? buyCourse(simulated, bill), pickServer(simulated, bill), start)
      if (random.chance(0.3)) used.billUserList[0]!.appoint = 'Y'
      bill.consumeList.push(used)
      if (random.chance(0.1)) book.addSale(bill, till.sellGoods(simulated, { seller: pickSeller(simulated, start), at: start }))
      if (end <= now) bill.settledTime = end
      customer.lastServiceTime = start
      customer.lastServiceBillId = bill.id
      return bill
    },
  }
}
