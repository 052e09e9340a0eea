import type { Fen } from '@/core/wire'
import { danger } from '../config/models'
import { addUpRemaining } from '../follow-ups/current-facts'
import { addUp } from '../salon/figures'
import type { Bill, Customer, CustomerCard, CustomerProperty } from '../salon/records'
import type { Salon } from '../salon/salon'

/**
 * Returns the money received by these bills. Payments with a member card aren't included, because the money was received when the card
 * was bought.
 */
export const paidIn = (bills: Bill[]): Fen => addUp(bills, { from: 0, until: Infinity }).cash

/** Returns a member's stage: "DANGER" if little is left both on the cards and of the courses, otherwise "MEMBER". */
export function findMemberStage(cards: CustomerCard[], courses: CustomerProperty[]): 'MEMBER' | 'DANGER' {
  const { cardBalance, propertyTimes } = addUpRemaining(cards, courses, Date.now())
  return cardBalance < danger.ltBalance && propertyTimes < danger.ltTimes ? 'DANGER' : 'MEMBER'
}

export const isMember = ({ stage }: Pick<Customer, 'stage'>) => stage === 'MEMBER' || stage === 'DANGER'

/** Returns the customer's new stage. Customers become members with a card or with a bought course of several units, and stay members. */
function findStage({ cards, propertys }: Salon, customer: Customer, bills: Bill[]): Customer['stage'] {
  const { id, stage } = customer
  const ownCards = cards.where(({ customerId }) => customerId === id)
  const courses = propertys.where(({ customerId }) => customerId === id)
  if (isMember(customer) || ownCards.length || courses.some(({ type, timesTotal }) => type === 'PURCHASE' && timesTotal > 1))
    return findMemberStage(ownCards, courses)
  const hasCome = bills.some(({ status, settledTime, consumeList }) => status === 'NORMAL' && !!settledTime && consumeList.length > 0)
  return hasCome ? 'TRIAL' : stage
}

/** Updates the customer's amount spent and stage. Has to be called after a bill of the customer was settled or cancelled. */
export function updateCustomerTotal(salon: Salon, customer: Customer) {
  const bills = salon.bills.where(({ customerId }) => customerId === customer.id)
  customer.consumeTotal = paidIn(bills)
  customer.stage = findStage(salon, customer, bills)
}
