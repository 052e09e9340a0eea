import type { EpochMs, YesNo } from '@/core/wire'
import type { Customer, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'

/** For each employee, the invalid customers whose mobile number the employee has entered. The employee may make them valid again. */
const restorable = new WeakMap<Staff, Set<Customer>>()

/**
 * Allows an employee to make an invalid customer valid again, even without the permission for it, and even if colleagues are assigned to
 * the customer.
 */
export const allowRestoring = (staff: Staff, customer: Customer) =>
  void restorable.set(staff, new Set([...(restorable.get(staff) ?? []), customer]))

export const mayRestore = (staff: Staff, customer?: Customer) => !!customer && !!restorable.get(staff)?.has(customer)

/**
 * Marks a customer as invalid, or as valid again. Also blocks the customer's cards that are in use, or releases those that were blocked in
 * this way, and adds this to the cards' history.
 */
export function setInvalid({ cards, corrections }: Salon, customer: Customer, isInvalid: YesNo, at: EpochMs) {
  const [before, after] = isInvalid === 'Y' ? (['NORMAL', 'DELETE_CUSTOMER'] as const) : (['DELETE_CUSTOMER', 'NORMAL'] as const)
  for (const card of cards.values()) {
    if (card.customerId !== customer.id || card.status !== before) continue
    card.status = after
    const type = isInvalid === 'Y' ? 'DELETE_CUSTOMER' : 'RESUME_CUSTOMER'
    corrections.add({ customerId: customer.id, cardId: card.id, type, at })
  }
  customer.isInvalid = isInvalid
}
