import { daysAgo, formatTime } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

const minutes = 60_000

/** Whether a message begins a new stretch of a chat, with its time above it. */
export type Begins = (time: EpochMs, before: EpochMs) => boolean

/** A chat has a stretch for each five minutes of the clock, its history one after each pause of more than that. */
export const byClock: Begins = (time, before) => Math.floor(time / (5 * minutes)) !== Math.floor(before / (5 * minutes))
export const byPause: Begins = (time, before) => time - before > 5 * minutes

/** "今天 09:30", "昨天 09:30", "前天 09:30", "03月09日 09:30", and the year with it when it's another one. */
export function stretchLabel(time: EpochMs, now: EpochMs) {
  const word = ['今天', '昨天', '前天'][daysAgo(time, now)]
  if (word) return `${word} ${formatTime(time, 'HH:mm')}`
  const isThisYear = formatTime(time, 'YYYY') === formatTime(now, 'YYYY')
  return formatTime(time, isThisYear ? 'MM月DD日 HH:mm' : 'YYYY年MM月DD日 HH:mm')
}
