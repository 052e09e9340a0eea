import type { EpochMs, Id } from '@/core/wire'
import type { Bill } from '../../salon/records'
import type { Salon } from '../../salon/salon'

/**
 * Returns all bills of a customer, including cancelled ones. Histories are calculated from them at each request. They aren't stored,
 * because they could then contradict the bills.
 */
export const billsOf = ({ bills }: Salon, customerId: Id) => bills.where(bill => bill.customerId === customerId)

/** Returns the time of the sale, which can be a day before the bill was entered (`submitTime`). */
export const billTime = ({ consumeTime, submitTime }: Bill): EpochMs => consumeTime ?? submitTime

/**
 * Returns a list with the change that a bill has made. If the bill was cancelled, the list also contains the reversed change, with the
 * fields that `reverse` returns.
 */
export function withCancellation<Change extends { at: EpochMs }>(
  bill: Bill,
  change: Change,
  reverse: (change: Change) => Partial<Change>,
): (Change & { mode: 'NORMAL' | 'ROLLBACK' })[] {
  const made = { ...change, mode: 'NORMAL' as const }
  if (bill.status === 'NORMAL') return [made]
  return [made, { ...change, ...reverse(change), at: bill.cancelTime ?? change.at, mode: 'ROLLBACK' }]
}

export const sortByTime = <Change extends { at: EpochMs }>(changes: Change[]) => changes.sort((one, other) => one.at - other.at)
