import type { CustomerProperty } from '@/core/records/assets'
import type { EpochMs } from '@/core/wire'

export function unusableReason({ isFreeze, invalidStartTime, invalidTime }: CustomerProperty, now: EpochMs) {
  // Checked first, because a frozen asset doesn't expire at its `invalidTime` but later.
  if (isFreeze === 'Y') return '冻结中'
  if (invalidTime && invalidTime <= now) return '已过期'
  return invalidStartTime && invalidStartTime > now ? '未生效' : undefined
}
