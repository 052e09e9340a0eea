import { dayjs } from '@/core/format/salon-time'
import { dayEnd, dayLength, formatTime } from '@/core/format/dates'
import type { CustomerProperty } from '@/core/records/assets'
import type { EpochMs } from '@/core/wire'

export interface Validity {
  /**
   * Usually the time of purchase: "购买时间：2026-01-05 10:30". If the server sends when the validity was changed or begins, the text contains
   * that time instead.
   */
  text: string
  /** End or length of the validity, in brackets: "(截止至2024-05-08到期)". */
  until?: string
  isNear?: boolean
}

const near = 30 * dayLength

type Term = Pick<CustomerProperty, 'createTs' | 'invalidStartTime' | 'invalidTime'>

function describeEnd({ createTs, invalidStartTime, invalidTime }: Term, now: EpochMs): Omit<Validity, 'text'> {
  if (!invalidTime) return { until: '(无限期)' }
  const end = Math.max(invalidTime, invalidStartTime || createTs || 0)
  return { until: `(截止至${formatTime(end)}到期)`, isNear: end > now && end - now < near }
}

function findEnd(start: EpochMs, { invalidMonths, invalidDays }: CustomerProperty) {
  if (invalidMonths) return dayEnd(dayjs(start).add(invalidMonths, 'month'))
  return invalidDays ? dayEnd(dayjs(start).add(invalidDays, 'day')) : undefined
}

/**
 * Returns texts about when an asset was bought and until when it is valid, including the days for which it has been frozen. If the validity
 * has begun, but the server hasn't sent the end, assumes that it began today.
 */
export function describeValidity(asset: CustomerProperty, now: EpochMs): Validity {
  const { createTs, invalidTime, invalidMonths, invalidDays, freezeStartTime, freezeEndTime } = asset
  const text = `购买时间：${formatTime(asset.validUpdateTime || asset.invalidStartTime || createTs, 'YYYY-MM-DD HH:mm')}`
  const isUntouched = asset.canNum === asset.num
  const frozenDays = (until: EpochMs) => (freezeStartTime ? Math.max(0, Math.floor((until - freezeStartTime) / dayLength)) : 0)

  if (asset.isFreeze === 'Y' && isUntouched) {
    const length = freezeEndTime ? ` 时长${frozenDays(dayEnd(freezeEndTime))}天` : ''
    return { text: `${formatTime(freezeStartTime, undefined, '')}冻结${length}` }
  }
  if (asset.isFreeze === 'Y') {
    const frozen = frozenDays(Math.min(freezeEndTime || Infinity, dayEnd(now)))
    return { text, ...describeEnd({ createTs, invalidTime: invalidTime && invalidTime + frozen * dayLength }, now) }
  }
  if (asset.validType !== 'CONSUME' || (asset.isValid === 'Y' && invalidTime)) return { text, ...describeEnd(asset, now) }

  // The validity period of this asset begins when it is first used.
  if (asset.isValid === 'Y' || !isUntouched) return { text, ...describeEnd({ createTs, invalidTime: findEnd(now, asset) }, now) }
  const length = invalidMonths ? `${invalidMonths}个月` : invalidDays ? `${invalidDays}天` : ''
  return { text, ...(length ? { until: `(有效期${length} 未生效)` } : describeEnd(asset, now)) }
}
