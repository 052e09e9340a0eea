import { coursePrice, type Sale } from '../salon/bill-lines'
import { servicesOf } from '../config/catalogue'
import type { CustomerCard, CustomerProperty } from '../salon/records'
import type { createBillWriter } from './bills'
import type { createMemberCards } from './member-cards'
import type { Random } from './random'
import type { SimulatedCustomer } from './simulated-customer'
import type { createTill } from './till'

interface Cashier {
  till: ReturnType<typeof createTill>
  cards: ReturnType<typeof createMemberCards>
  book: ReturnType<typeof createBillWriter>
  random: Random
}

const worthRefunding = 100_000

/** Returns a function that adds a refund, an exchange or a cancelled bill, depending on what the customer owns. */
export function createRareBills({ till, cards, book, random }: Cashier) {
  function exchangeCourse(simulated: SimulatedCustomer, given: CustomerProperty, sale: Sale) {
    const credit = given.balanceAmount
    const moreExpensive = servicesOf(simulated.customer.departmentNo).filter(
      service => coursePrice(service) > credit && service.id !== given.property[0]!.id,
    )
    if (!credit || !moreExpensive.length) return
    const bill = book.open(simulated, 'CONSUME', sale.at)
    bill.isSwap = 'Y'
    book.addSale(bill, {
      item: given.property,
      num: given.times,
      amount: -credit,
      swapType: 'OUT',
      customerPropertyId: given.id,
      billExtList: [],
    })
    given.timesTotal -= given.times
    given.totalPrice -= credit
    given.times = given.balanceAmount = 0

    const { sold, course } = till.sellCourse(simulated, random.pick(moreExpensive), { ...sale, credit })
    course.recordBillId = bill.id
    sold.swapType = 'IN'
    book.addSale(bill, sold)
    if (course.debt) simulated.debt = { sold, course, bill }
    bill.settledTime = sale.at
  }

  function refundCard(simulated: SimulatedCustomer, card: CustomerCard, sale: Sale) {
    const isWhole = random.chance(0.5)
    const bill = book.open(simulated, isWhole ? 'REFUND_CARD' : 'CARD_RECHARGE', sale.at)
    if (!isWhole) bill.isSwap = 'Y'
    book.addSale(bill, cards.refund(card, isWhole ? 1 : 0.5, sale))
    bill.settledTime = sale.at
  }

  function addCancelledBill(simulated: SimulatedCustomer, sale: Sale) {
    const bill = book.open(simulated, 'CONSUME', sale.at)
    book.addSale(bill, till.sellGoods({ ...simulated, card: undefined }, sale))
    for (const payment of bill.billPaymentList) payment.status = 'CANCEL'
    bill.status = 'CANCEL'
    bill.settledTime = sale.at
  }

  return function bookRareBill(simulated: SimulatedCustomer, course: CustomerProperty | undefined, sale: Sale) {
    const { card } = simulated
    if (card && card.balance > worthRefunding) refundCard(simulated, card, sale)
    else if (course?.isUnLimitTimes === 'N') exchangeCourse(simulated, course, sale)
    else addCancelledBill(simulated, sale)
  }
}
