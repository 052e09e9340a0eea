import { comingDay, dayStart, weekdayOf } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'

/** How a to-do stands, when there is something to say of it. */
export function stateOf({ actionTime, actionStatus }: Partial<Pick<CustomerAction, 'actionTime' | 'actionStatus'>>, now: EpochMs) {
  if (!actionTime || !actionStatus) return
  if (actionStatus !== 'UNFINISHED') return { text: '已完成', icon: 'qyr-weworkselected_1', tone: 'ok' }
  if (dayStart(actionTime) < dayStart(now)) return { text: '已过期', icon: 'qyr-weworkdaiwancheng1', tone: 'bad' }
}

/** The heading over the to-dos of a day. */
export const dayHeading = (date: string, now: EpochMs) => `${comingDay(date, now) ?? date}（${weekdayOf(date)}）`
