import type { EpochMs, Id } from '@/core/wire'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'

/* Histories are calculated from the bills at each request instead of being stored, so that they can't contradict them. */

/** A customer's bills in the order of booking. */
export const billsOf = ({ bills }: Salon, customerId: Id) => bills.where(bill => bill.customerId === customerId)

/** The time of the sale. Some bills are entered a day later. */
export const billTime = ({ consumeTime, submitTime }: Bill): EpochMs => consumeTime ?? submitTime

/** Returns a bill's change and, if the bill was cancelled, the reversed change. */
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
