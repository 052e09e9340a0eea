import { daysAgo } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'
import type { BookingOfDay } from '@/salon/follow-up-kinds/booking'
import { getTodoData } from '@/salon/follow-up-kinds/todo-kind'
import { todoKindOf } from '@/salon/follow-up-kinds/todo-kinds'

/** The states of to-dos, visits, purchases and bookings, as the legend lists them. */
export const actionStates = {
  normal: { text: '正常', color: 'var(--text-1)', rank: 3 },
  overdue: { text: '已过期', color: 'var(--bad)', rank: 2 },
  finished: { text: '已完成', color: 'var(--ok)', rank: 4 },
  due: { text: '当日应完成', color: 'var(--info)', rank: 1 },
} as const
export type ActionState = keyof typeof actionStates

type StateOf = (action: CustomerAction, now: EpochMs) => ActionState | undefined

/** The state of visits, purchases, reviews and bookings, which doesn't depend on the day. */
const recordState: StateOf = action => {
  if (todoKindOf(action).isRecord) return 'normal'
  if (action.type !== 'RESERVATION') return undefined
  const { status } = getTodoData(action) as BookingOfDay
  return status === 'NORMAL' ? 'normal' : status === 'EXPIRED' ? 'overdue' : 'finished'
}

/** Decides which action of a day a cell of the table shows. A to-do that was finished before its day counts as normal. */
export const rankingState: StateOf = (action, now) => {
  const record = recordState(action, now)
  if (record) return record
  const days = daysAgo(action.actionTime, now)
  if (days < 0) return 'normal'
  if (action.actionStatus === 'FINISHED') return 'finished'
  return days ? 'overdue' : 'due'
}

/** The colour of a cell of the table. */
export const cellState: StateOf = (action, now) => {
  const record = recordState(action, now)
  if (record) return record
  const days = daysAgo(action.actionTime, now)
  if (action.actionStatus === 'FINISHED') return 'finished'
  if (days > 0) return action.actionStatus === 'UNFINISHED' ? 'overdue' : 'finished'
  return days ? 'normal' : 'due'
}

/** Decides which action of a day the calendar shows. Bookings count by whether they are finished, not by their own state. */
export const calendarRankingState: StateOf = (action, now) => {
  if (todoKindOf(action).isRecord) return 'normal'
  if (action.actionStatus === 'FINISHED') return 'finished'
  if (action.actionStatus !== 'UNFINISHED') return undefined
  const days = daysAgo(action.actionTime, now)
  return days < 0 ? 'normal' : days ? 'overdue' : 'due'
}

export const calendarState: StateOf = (action, now) => recordState(action, now) ?? calendarRankingState(action, now)

/** Sorts the actions of a day: first what is due today, then what is overdue, last what is finished. */
export function sortActions(actions: readonly CustomerAction[], stateOf: StateOf, now: EpochMs) {
  const rankOf = (action: CustomerAction) => {
    const state = stateOf(action, now)
    return state ? actionStates[state].rank : Infinity
  }
  return [...actions].sort((a, b) => (rankOf(a) - rankOf(b) || 0) || a.id - b.id)
}
