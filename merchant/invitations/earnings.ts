import type { EarningRecord, EarningsSummary } from '@/invitations/records/promotion'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface Earning extends EarningRecord {
  id: Id
  userId: Id
  balance: Fen
  consumeTime: EpochMs
  /** Whether the group purchase still needs more buyers. Such earnings aren't in the history yet. */
  isPending?: boolean
  /** Whether the customer has cancelled the order. Another record takes the amount back. */
  isCancelled?: boolean
}

/**
 * Earnings and payouts of a merchant's employees. How much an employee earns is determined by the product (`mall.ts`) or the gift
 * (`gifts.ts`).
 */
export const earningsOf = perSalon(({ id }) => new Table<Earning>(firstId(id)))

export const historyOf = (salon: Salon, userId: Id) =>
  earningsOf(salon)
    .where(each => each.userId === userId && !each.isPending)
    .sort((a, b) => b.consumeTime - a.consumeTime || b.id - a.id)

/** Returns how a record changes the balance. Records with the status "HISTORY", such as failed payouts, don't change it. */
function balanceChangeOf({ type, status, mode, balance }: Earning): Fen {
  if (status === 'HISTORY') return 0
  const isOutgoing = (type === 'WITHDRAW') !== (mode === 'ROLLBACK')
  return isOutgoing ? -balance : balance
}

const sum = (amounts: Fen[]) => amounts.reduce((total: Fen, amount) => total + amount, 0)

/**
 * Returns an employee's balance, total earnings and pending earnings. The balance is calculated from the history, so that both always
 * agree.
 */
export function summariseEarnings(salon: Salon, userId: Id): Required<EarningsSummary> {
  const history = historyOf(salon, userId)
  const pending = earningsOf(salon).where(each => each.userId === userId && !!each.isPending)
  return {
    balance: sum(history.map(balanceChangeOf)),
    balanceTotal: sum(history.filter(({ type }) => type !== 'WITHDRAW').map(balanceChangeOf)),
    groupBuyingTotal: sum(pending.map(({ balance }) => balance)),
  }
}
