import { coursePrice, type Sale } from '../salon/bill-lines'
import { services } from '../salon/config/catalogue'
import type { CustomerCard, CustomerProperty } from '../salon/records'
import type { createBillWriter } from './bills'
import type { createMemberCards } from './member-cards'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'
import type { createTill } from './till'

interface Needs {
  till: ReturnType<typeof createTill>
  cards: ReturnType<typeof createMemberCards>
  book: ReturnType<typeof createBillWriter>
  random: Random
}

const worthRefunding = 100_000

/** What a cashier books only now and then: exchanges, refunds, and what was booked by mistake. */
export function createRareBills({ till, cards, book, random }: Needs) {
  /** The rest of a course goes towards a dearer one. */
  function exchange(habit: SimulatedCustomer, given: CustomerProperty, sale: Sale) {
    const credit = given.balanceAmount
    const dearer = services.filter(service => coursePrice(service) > credit && service.id !== given.property[0].id)
    if (!credit || !dearer.length) return
    const bill = book.open(habit, 'CONSUME', sale.at)
    bill.isSwap = 'Y'
    book.addSale(bill, { item: given.property, num: given.times, amount: -credit, swapType: 'OUT', customerPropertyId: given.id, billExtList: [] })
    given.timesTotal -= given.times
    given.totalPrice -= credit
    given.times = given.balanceAmount = 0

    const { sold, course } = till.sellCourse(habit, random.pick(dearer), { ...sale, credit })
    course.recordBillId = bill.id
    sold.swapType = 'IN'
    book.addSale(bill, sold)
    if (course.debt) habit.debt = { sold, course, bill }
    bill.settledTime = sale.at
  }

  function refund(habit: SimulatedCustomer, card: CustomerCard, sale: Sale) {
    const isWhole = random.chance(0.5)
    const bill = book.open(habit, isWhole ? 'REFUND_CARD' : 'CARD_RECHARGE', sale.at)
    if (!isWhole) bill.isSwap = 'Y'
    book.addSale(bill, cards.refund(card, isWhole ? 1 : 0.5, sale))
    bill.settledTime = sale.at
  }

  /** Articles rung up for the wrong customer: the bill was deleted. */
  function mistake(habit: SimulatedCustomer, sale: Sale) {
    const bill = book.open(habit, 'CONSUME', sale.at)
    book.addSale(bill, till.sellGoods({ ...habit, card: undefined }, sale))
    for (const payment of bill.billPaymentList) payment.status = 'CANCEL'
    bill.status = 'CANCEL'
    bill.settledTime = sale.at
  }

  return function bookRareBill(habit: SimulatedCustomer, course: CustomerProperty | undefined, sale: Sale) {
    const { card } = habit
    if (card && card.balance > worthRefunding) refund(habit, card, sale)
    else if (course?.isUnLimitTimes === 'N') exchange(habit, course, sale)
    else mistake(habit, sale)
  }
}
