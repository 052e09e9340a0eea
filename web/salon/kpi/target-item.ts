import { formatTime } from '@/core/format/dates'
import type { TargetItem } from '@/core/records/kpi'
import { money } from '@/core/format/amounts'

export function describeTargetItem({ itemName, num, isUnLimitTimes, amount, createTs }: TargetItem) {
  const isUnlimited = isUnLimitTimes === 'Y'
  return {
    name: itemName,
    count: isUnlimited ? ' x不限' : num ? ` x${num}` : '',
    amount: amount && !isUnlimited ? money(amount) : '',
    day: createTs ? formatTime(createTs, 'MM-DD') : '',
  }
}
