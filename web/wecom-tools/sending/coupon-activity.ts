/*
 * Derives a coupon activity's state and date range for display at a given time.
 */
import { formatTime } from '@/core/format/dates'
import type { CouponActivity } from '../records/script'
import type { EpochMs } from '@/core/wire'

export function describeActivity({ status, startTime, endTime }: CouponActivity, now: EpochMs) {
  // Without `endTime` an activity never expires, and expiry takes precedence over 'DISABLED' in
  // `state`.
  const isExpired = !!endTime && now > endTime
  const isOpen = !isExpired && status !== 'DISABLED'
  const state = isOpen ? '进行中' : isExpired ? '已过期' : '暂停中'
  return { isExpired, isOpen, state, dates: startTime && endTime ? `${formatTime(startTime)}~${formatTime(endTime)}` : '--' }
}
