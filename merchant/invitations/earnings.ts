import type { EarningRecord, EarningsSummary } from '@/core/records/promotion'
import type { Fen, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface Earning extends EarningRecord {
  id: Id
  userId: Id
  /** Waits until a group purchase has enough buyers. It isn't in the history yet. */
  isPending?: boolean
  /** The customer has cancelled the order; another record takes the amount back. */
  isCancelled?: boolean
  /** The code that confirmed a payout, by which a repeated request is recognised. */
  smsCode?: string
}

export const earningsOf = perSalon(({ id }) => new Table<Earning>(firstId(id)))

/** The history of an employee, latest first. */
export const historyOf = (salon: Salon, userId: Id) =>
  earningsOf(salon).where(each => each.userId === userId && !each.isPending).sort((a, b) => b.consumeTime - a.consumeTime || b.id - a.id)

/** What a record adds to the balance. Cancelled orders and failed payouts count nothing, reversals the opposite. */
export function effectOf({ type, status, mode, balance }: Earning): Fen {
  if (status === 'HISTORY') return 0
  const isOutgoing = (type === 'WITHDRAW') !== (mode === 'ROLLBACK')
  return isOutgoing ? -balance : balance
}

const sum = (amounts: Fen[]) => amounts.reduce((total: Fen, amount) => total + amount, 0)

/** Calculated from the history each time, so that the two always match. */
export function summariseEarnings(salon: Salon, userId: Id): Required<EarningsSummary> {
  const history = historyOf(salon, userId)
  const pending = earningsOf(salon).where(each => each.userId === userId && !!each.isPending)
  return {
    balance: sum(history.map(effectOf)),
    balanceTotal: sum(history.filter(({ type }) => type !== 'WITHDRAW').map(effectOf)),
    groupBuyingTotal: sum(pending.map(({ balance }) => balance)),
  }
}
