/*
 * Words the time between two moments in Chinese, in full units rounded down.
 */
import type { EpochMs } from '@/core/wire'

/** "刚刚", "59分钟前", "3小时前", "29天前", "5月前", "1年前" */
export function timeAgo(time: EpochMs, now: EpochMs) {
  const minutes = Math.floor((now - time) / 60_000)
  const [hours, days] = [Math.floor(minutes / 60), Math.floor(minutes / 1440)]
  // A month counts as 30 days and a year as 360. Because years start after month 12, 389 days give
  // "12月前" and 390 give "1年前".
  const [months, years] = [Math.floor(days / 30), Math.floor(days / 360)]
  if (months > 12) return `${years}年前`
  if (months >= 1) return `${months}月前`
  if (days >= 1) return `${days}天前`
  if (hours >= 1) return `${hours}小时前`
  return minutes >= 1 ? `${minutes}分钟前` : '刚刚'
}
