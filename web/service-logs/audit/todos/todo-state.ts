import { dayStart } from '@/core/format/dates'
import type { CustomerAction } from '@/core/records/action'
import type { EpochMs } from '@/core/wire'

/** How a to-do stands, when there is something to say of it. */
export function stateOf({ actionTime, actionStatus }: Partial<Pick<CustomerAction, 'actionTime' | 'actionStatus'>>, now: EpochMs) {
  if (!actionTime || !actionStatus) return
  if (actionStatus !== 'UNFINISHED') return { text: '已完成', icon: 'qyr-weworkselected_1', tone: 'ok' }
  if (dayStart(actionTime) < dayStart(now)) return { text: '已过期', icon: 'qyr-weworkdaiwancheng1', tone: 'bad' }
}

const weekdays = ['周日', '周一', '周二', '周三', '周四', '周五', '周六']
const nearDays = ['今天', '明天', '后天']
const day = 86_400_000

/** The heading over the to-dos of a day. */
export function dayHeading(date: string, now: EpochMs) {
  const time = dayStart(date)
  const name = nearDays[Math.round((time - dayStart(now)) / day)] ?? date
  return `${name}（${weekdays[new Date(time).getDay()]}）`
}
