import type { EpochMs } from '@/core/wire'
import { staffShare, type Sale } from '../salon/bill-lines'
import { services } from '../salon/config/catalogue'
import type { Bill, CustomerProperty } from '../salon/records'
import type { Salon } from '../salon/salon'
import { day } from '../salon/time'
import { createBillWriter } from './bills'
import { createDebts } from './debts'
import { createMemberCards } from './member-cards'
import type { Random } from './random'
import { createRareBills } from './rare-bills'
import type { SimulatedCustomer } from './simulated-customer'
import { createTill } from './till'

/** The visits of a salon, each with what it changes: the bill, the courses and the card, the customer's file. */
export function createVisits(salon: Salon, random: Random, now: EpochMs) {
  const till = createTill(salon, random)
  const cards = createMemberCards(salon, random)
  const book = createBillWriter(salon, random)
  const { settle: settleDebt } = createDebts(salon, book, random)
  const bookRareBill = createRareBills({ till, cards, book, random })
  const advisers = salon.staff.where(each => !!each.groupUserNos)
  const beauticians = salon.staff.where(each => !!each.groupNo && !each.groupUserNos)

  /** Her adviser or her beautician; now and then an adviser of another shop has helped. */
  function sellerOf({ adviser, beautician }: SimulatedCustomer) {
    if (random.chance(0.01)) return staffShare(random.pick(advisers), 'FIRST')
    return random.chance(0.6) ? staffShare(adviser, 'FIRST') : staffShare(beautician, 'SECOND')
  }

  function buyCard(habit: SimulatedCustomer, sale: Sale) {
    const bill = book.open(habit, habit.card ? 'CARD_RECHARGE' : 'CARD_PURCHASE', sale.at)
    book.addSale(bill, cards.sell(habit, sale))
    bill.cardId = habit.card!.id
    bill.settledTime = sale.at
    // Paid the day before, when nobody found the time to write it down.
    if (random.chance(0.05)) Object.assign(bill, { isFill: 'Y', consumeTime: sale.at - day })
  }

  /** A trial on the first visit, a whole course later; with that goes a gift now and then. */
  function buyCourse(habit: SimulatedCustomer, bill: Bill) {
    const { customer, favourite } = habit
    const isTrial = customer.stage === 'POTENTIAL'
    const service = random.chance(0.7) ? favourite : random.pick(services)
    const sale = { seller: sellerOf(habit), at: bill.submitTime }
    const { sold, course } = till.sellCourse(habit, service, { ...sale, type: isTrial ? 'TRIAL' : 'PURCHASE' })
    course.recordBillId = bill.id
    book.addSale(bill, sold)
    if (course.debt) habit.debt = { sold, course, bill }
    if (!isTrial && random.chance(0.2)) giveSomething(habit, bill, sale)

    if (isTrial) bill.isNewCustomer = 'Y'
    else if (customer.stage === 'TRIAL') bill.isNewMember = 'Y'
    customer.stage = isTrial ? 'TRIAL' : 'MEMBER'
    return course
  }

  function giveSomething(habit: SimulatedCustomer, bill: Bill, sale: Sale) {
    if (random.chance(0.5)) return book.addSale(bill, till.giveGoods(sale))
    const { sold, course } = till.sellCourse(habit, random.pick(services), { ...sale, type: 'BONUS' })
    course.recordBillId = bill.id
    book.addSale(bill, sold)
  }

  /** Mostly her beautician; now and then her adviser, or a beautician who helps out from another shop. */
  function serverOf({ customer, adviser, beautician }: SimulatedCustomer, { id }: Bill) {
    const helper = id % 25 === 0 && beauticians.find(each => each.shopId !== customer.shopId && each.no === beautician.no)
    if (helper) return staffShare(helper, 'SECOND')
    return id % 10 === 1 ? staffShare(adviser, 'FIRST') : staffShare(beautician, 'SECOND')
  }

  const courseOf = ({ courses }: SimulatedCustomer, at: EpochMs): CustomerProperty | undefined =>
    courses.find(course => course.times > 0 && course.invalidTime! > at)

  return {
    hadCard: cards.had,

    /** One visit, from the course she has or buys to the settled bill; one that still goes on leaves its bill open. */
    serve(habit: SimulatedCustomer, start: EpochMs, end: EpochMs): Bill {
      const { customer } = habit
      const isKnown = customer.stage !== 'POTENTIAL'
      if (isKnown && !courseOf(habit, start) && random.chance(0.25)) buyCard(habit, { seller: sellerOf(habit), at: start })
      if (habit.debt) habit.debt = settleDebt(habit, habit.debt, start)
      else if (isKnown && random.chance(0.01)) bookRareBill(habit, courseOf(habit, start), { seller: sellerOf(habit), at: start })

      const bill = book.open(habit, 'CONSUME', start)
      const used = till.use(courseOf(habit, start) ?? buyCourse(habit, bill), serverOf(habit, bill), start)
      if (random.chance(0.3)) used.billUserList[0].appoint = 'Y'
      bill.consumeList.push(used)
      if (random.chance(0.1)) book.addSale(bill, till.sellGoods(habit, { seller: sellerOf(habit), at: start }))
      if (end <= now) bill.settledTime = end
      customer.lastServiceTime = start
      customer.lastServiceBillId = bill.id
      return bill
    },
  }
}
