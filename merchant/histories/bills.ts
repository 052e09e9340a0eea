import type { EpochMs, Id } from '@/core/wire'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'

/*
 * Histories are read from the books whenever somebody asks, and never kept: what a card holds, what is left of a course and
 * what is owed can't then say anything else than the bills.
 */

/** A customer's bills, as they were booked. */
export const billsOf = ({ bills }: Salon, customerId: Id) => bills.where(bill => bill.customerId === customerId)

/** The day a bill is for: some are booked a day late. */
export const dayOf = ({ consumeTime, submitTime }: Bill): EpochMs => consumeTime ?? submitTime

/** What a bill did, and its undoing when it was taken back. */
export function withUndoing<Change extends { at: EpochMs }>(
  bill: Bill,
  change: Change,
  undo: (change: Change) => Partial<Change>,
): (Change & { mode: 'NORMAL' | 'ROLLBACK' })[] {
  const done = { ...change, mode: 'NORMAL' as const }
  if (bill.status === 'NORMAL') return [done]
  return [done, { ...change, ...undo(change), at: bill.cancelTime ?? change.at, mode: 'ROLLBACK' }]
}

export const inOrder = <Change extends { at: EpochMs }>(changes: Change[]) => changes.sort((one, other) => one.at - other.at)
