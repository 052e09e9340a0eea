import { formatTime } from '@/core/format/dates'
import type { TargetItem } from '@/core/records/kpi'
import { money } from '@/core/format/amounts'

/** Returns texts that describe a planned or sold item of a target: name "肩颈舒缓", count " x2", amount "¥560", day "12-24". */
export function describeTargetItem({ itemName, num, isUnLimitTimes, amount, createTs }: TargetItem) {
  const isUnlimited = isUnLimitTimes === 'Y'
  return {
    name: itemName,
    count: isUnlimited ? ' x不限' : num ? ` x${num}` : '',
    amount: amount && !isUnlimited ? money(amount) : '',
    day: createTs ? formatTime(createTs, 'MM-DD') : '',
  }
}
