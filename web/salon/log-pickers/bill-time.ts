import { daysAgo, formatTime } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

const names: Record<number, string> = { 0: '今天', 1: '昨天', 2: '前天', [-1]: '明天' }

/** When a bill was settled, with the day by its name where it has one. */
export function billTimeLabel(time: EpochMs | undefined, now: EpochMs) {
  if (!time) return ''
  const name = names[daysAgo(time, now)]
  return name ? `${name} ${formatTime(time, 'HH:mm')}` : formatTime(time, 'YYYY-MM-DD HH:mm')
}
