import { daysAgo } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'

export const todoStates = {
  open: { text: '待完成', tone: 'warn', icon: 'alert-circle' },
  overdue: { text: '已过期', tone: 'bad', icon: 'clock-filled' },
  finished: { text: '已完成', tone: 'ok', icon: 'circle-check-filled' },
  unknown: { text: '--', tone: 'info', icon: 'alert-circle' },
} as const

export const isPastDay = ({ actionTime }: Pick<CustomerAction, 'actionTime'>, now: EpochMs) => daysAgo(actionTime, now) > 0

/** Returns the state of a to-do, or "unknown" for visits, purchases and bookings, which have no state. */
export function todoStateOf(todo: Pick<CustomerAction, 'actionStatus' | 'actionTime'>, now: EpochMs) {
  if (todo.actionStatus === 'FINISHED') return todoStates.finished
  if (todo.actionStatus !== 'UNFINISHED') return todoStates.unknown
  return isPastDay(todo, now) ? todoStates.overdue : todoStates.open
}
