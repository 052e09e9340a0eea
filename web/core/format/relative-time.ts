import type { EpochMs } from '../wire'
import { daysAgo, formatTime } from './dates'

/** Returns the time since a moment as a value and its unit: ["4", "天前"], ["", "刚刚"]. The unit is "--" if the time is missing. */
export function splitTimeAgo(time: EpochMs | undefined, now: EpochMs): [value: string, unit: string] {
  if (!time) return ['', '--']
  const minutes = Math.floor((now - time) / 60_000)
  if (minutes < 1) return ['', '刚刚']
  if (minutes < 60) return [String(minutes), '分钟前']
  if (minutes < 1440) return [String(Math.floor(minutes / 60)), '小时前']
  const days = daysAgo(time, now)
  if (days < 30) return [String(days), '天前']
  const months = Math.floor(days / 30)
  return months > 12 ? [String(Math.floor(days / 360)), '年前'] : [String(months), '月前']
}

/** Formats the time since a moment: "刚刚", "59分钟前", "3小时前", "4天前", "5月前", "1年前". Returns "--" if the time is missing. */
export const timeAgo = (time: EpochMs | undefined, now: EpochMs) => splitTimeAgo(time, now).join('')

const dayNames: Record<number, string> = { 0: '今天', 1: '昨天', 2: '前天', [-1]: '明天' }

/**
 * Formats a time from the day before yesterday until tomorrow with the day's name: "前天 09:05", "昨天 23:59", "今天 09:05", "明天 09:05".
 * Times on other days are formatted with the pattern. Returns an empty text if the time is missing.
 */
export function dayTimeLabel(time: EpochMs | undefined, now: EpochMs, pattern = 'YYYY-MM-DD HH:mm') {
  const dayName = time && dayNames[daysAgo(time, now)]
  return dayName ? `${dayName} ${formatTime(time, 'HH:mm')}` : formatTime(time, pattern, '')
}

/** Formats a time for lists with little space: "09:30", "昨天 09:30", "03-09", "2025-12-31". Returns "--" if the time is missing. */
export function shortTimeLabel(time: EpochMs | undefined, now: EpochMs) {
  if (!time) return '--'
  const days = daysAgo(time, now)
  if (days === 0) return formatTime(time, 'HH:mm')
  if (days === 1) return dayTimeLabel(time, now)
  return formatTime(time, isSameYear(time, now) ? 'MM-DD' : 'YYYY-MM-DD')
}

export const isSameYear = (one: EpochMs, other: EpochMs) => formatTime(one, 'YYYY') === formatTime(other, 'YYYY')
