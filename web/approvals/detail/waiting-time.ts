/*
 * Describes elapsed time in whole minutes up to 60, then in whole hours, both rounded down.
 */
import type { EpochMs } from '@/core/wire'

export function formatWaitingTime(time: EpochMs | undefined, now: EpochMs) {
  if (!time) return ''
  const minutes = Math.floor((now - time) / 60_000)
  // Also covers a `time` that is ahead of `now`, where the difference is negative.
  if (minutes < 1) return '刚刚'
  if (minutes <= 60) return `${minutes}分钟前`
  const hours = Math.floor(minutes / 60)
  return hours <= 24 ? `${hours}小时前` : `${hours}小时`
}
