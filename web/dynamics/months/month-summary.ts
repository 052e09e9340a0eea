import { dayStart } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { SalonRecord } from '@/core/records/dynamics'
import type { EpochMs, Fen } from '@/core/wire'
import { getTodoData } from '@/salon/follow-up-kinds/todo-kind'

export interface MonthRecord extends SalonRecord {
  id: number
  time?: EpochMs
}

/** Returns a month's visits and purchases with their totals. Refunds don't reduce the total amount. */
export function summarizeMonth(actions: readonly CustomerAction[]) {
  const recordsOfType = (wanted: 'SERVICE' | 'CONSUME') =>
    actions
      .filter(({ type }) => type === wanted)
      .map((action): MonthRecord => ({ ...(getTodoData(action) as SalonRecord), id: action.id, time: action.actionTime }))
  const visits = recordsOfType('SERVICE')
  const purchases = recordsOfType('CONSUME')
  const amounts = [...visits, ...purchases].map(({ amount = 0 as Fen }) => Math.max(0, amount))
  return {
    visits,
    purchases,
    /** Two services on the same day count as one visit. */
    visitDays: new Set(visits.map(({ time }) => dayStart(time))).size,
    amount: amounts.reduce((sum, amount) => sum + amount, 0) as Fen,
  }
}
