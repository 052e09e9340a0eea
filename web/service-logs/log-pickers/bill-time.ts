import { daysAgo, formatTime } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

const dayNames: Record<number, string> = { 0: '今天', 1: '昨天', 2: '前天', [-1]: '明天' }

/** "今天 09:05", "昨天 23:59", "2026-03-02 18:30" */
export function billTimeLabel(time: EpochMs | undefined, now: EpochMs) {
  if (!time) return ''
  const dayName = dayNames[daysAgo(time, now)]
  return dayName ? `${dayName} ${formatTime(time, 'HH:mm')}` : formatTime(time, 'YYYY-MM-DD HH:mm')
}
