import { formatTime, readTime } from '@/core/format/dates'
import type { LiveRoom } from '../records/promotion'
import type { EpochMs } from '@/core/wire'

const days: Record<string, string> = {
  Everyday: '每天',
  Monday: '每周一',
  Tuesday: '每周二',
  Wednesday: '每周三',
  Thursday: '每周四',
  Friday: '每周五',
  Saturday: '周六',
  Sunday: '每周日',
}
/** Two spaces. One of them is a non-breaking space, because HTML would merge two normal ones. */
const spaces = '\u00a0 '

/**
 * Describes when a live stream takes place, such as "每周三  22:00-次日01:00" or "03/01~03/05  10:00~12:00". `now` is only needed to calculate
 * the end from the start and the length.
 */
export function liveTime(room: LiveRoom, now: EpochMs) {
  const { timeType, timeRepeatDay = '', timeHhmmStart: start = '', timeHhmmEnd: hours = 0, timeFixDayStart, timeFixDayEnd } = room
  const begin = readTime(`${formatTime(now)} ${start}`)
  const finish = begin?.add(hours, 'hour')
  const end = !begin || !finish ? '' : `${finish.isSame(begin, 'day') ? '' : '次日'}${finish.format('HH:mm')}`
  if (timeType === 'REPEAT') return `${Object.hasOwn(days, timeRepeatDay) ? days[timeRepeatDay] : ''}${spaces}${start}-${end}`
  const [first, last] = [timeFixDayStart, timeFixDayEnd].map(day => formatTime(day, 'MM/DD'))
  return first === last ? `${first}${spaces}${start}-${end}` : `${first}~${last}${spaces}${start}~${end}`
}
