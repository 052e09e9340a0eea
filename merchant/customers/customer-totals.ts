import type { Fen } from '@/core/wire'
import { addUp } from '../salon/figures'
import type { Bill, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'

/**
 * Returns the money received by these bills. Payments by card aren't included, because the money was received when the card was
 * bought.
 */
export const paidIn = (bills: Bill[]): Fen => addUp(bills, { from: 0, until: Infinity }).cash

/** Updates the total in a customer's record. Has to be called after a bill of the customer was settled or cancelled. */
export function updateCustomerTotal({ bills }: Salon, customer: Customer) {
  customer.consumeTotal = paidIn(bills.where(({ customerId }) => customerId === customer.id))
}
