import type { Period } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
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

type StateOf = (action: CustomerAction, today: Period) => ActionState | undefined

const isFuture = ({ actionTime = NaN }: CustomerAction, today: Period) => actionTime > today.end
const isPast = ({ actionTime = NaN }: CustomerAction, today: Period) => actionTime < today.start

/** Returns the state of a visit, purchase, review or booking. Returns `undefined` for to-dos, because their state depends on the day. */
const recordState: StateOf = action => {
  if (todoKindOf(action).isRecord) return 'normal'
  if (action.type !== 'RESERVATION') return undefined
  const { status } = getTodoData(action) as BookingOfDay
  return status === 'NORMAL' ? 'normal' : status === 'EXPIRED' ? 'overdue' : 'finished'
}

/** Returns the state by which the table sorts the actions of a day. The first action is shown in the cell. */
export const rankingState: StateOf = (action, today) => {
  const record = recordState(action, today)
  if (record) return record
  if (isFuture(action, today)) return 'normal'
  if (action.actionStatus === 'FINISHED') return 'finished'
  return isPast(action, today) ? 'overdue' : 'due'
}

/** Returns the state that determines the colour of a table cell. */
export const cellState: StateOf = (action, today) => {
  const record = recordState(action, today)
  if (record) return record
  if (action.actionStatus === 'FINISHED') return 'finished'
  if (isPast(action, today)) return action.actionStatus === 'UNFINISHED' ? 'overdue' : 'finished'
  return isFuture(action, today) ? 'normal' : 'due'
}

/**
 * Returns the state by which the calendar sorts the actions of a day. For a booking, it only depends on whether the booking is
 * finished.
 */
export const calendarRankingState: StateOf = (action, today) => {
  if (todoKindOf(action).isRecord) return 'normal'
  if (action.actionStatus === 'FINISHED') return 'finished'
  if (action.actionStatus !== 'UNFINISHED') return undefined
  return isFuture(action, today) ? 'normal' : isPast(action, today) ? 'overdue' : 'due'
}

/** Returns the state that determines the colour of an action in the calendar. */
export const calendarState: StateOf = (action, today) => recordState(action, today) ?? calendarRankingState(action, today)

/** Sorts by state: due today, overdue, normal, finished, and last those without a state. */
export function sortActions(actions: readonly CustomerAction[], stateOf: StateOf, today: Period) {
  const rankOf = (action: CustomerAction) => {
    const state = stateOf(action, today)
    return state ? actionStates[state].rank : Infinity
  }
  return [...actions].sort((a, b) => rankOf(a) - rankOf(b) || 0 || a.id - b.id)
}
