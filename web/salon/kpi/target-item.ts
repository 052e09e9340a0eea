import { formatTime } from '@/core/format/dates'
import type { TargetItem } from '@/core/records/kpi'
import { money } from '../bill/money'

/** Something planned or done for a target, in words: "肩颈舒缓", " x2", "¥560", "12-24". */
export function describeTargetItem({ itemName, num, isUnLimitTimes, amount, createTs }: TargetItem) {
  const isUnlimited = isUnLimitTimes === 'Y'
  return {
    name: itemName,
    count: isUnlimited ? ' x不限' : num ? ` x${num}` : '',
    amount: amount && !isUnlimited ? money(amount) : '',
    day: createTs ? formatTime(createTs, 'MM-DD') : '',
  }
}
