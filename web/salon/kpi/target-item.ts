import { formatTime } from '@/core/format/dates'
import type { TargetItem } from '@/core/records/kpi'
import { money } from '@/core/format/amounts'

/**
 * Returns texts that describe a planned or sold item of a target: name "肩颈舒缓", count " x2", amount "¥560", day "12-24". Missing values and
 * 0 are "". If the number of uses is unlimited, the count is " x不限" and the amount is "".
 */
export function describeTargetItem({ itemName, num, isUnLimitTimes, amount, createTs }: TargetItem) {
  const isUnlimited = isUnLimitTimes === 'Y'
  return {
    name: itemName,
    count: isUnlimited ? ' x不限' : num ? ` x${num}` : '',
    amount: amount && !isUnlimited ? money(amount) : '',
    day: createTs ? formatTime(createTs, 'MM-DD') : '',
  }
}
