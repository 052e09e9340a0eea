import type { DayItem, DayLine } from '@/core/records/phase-report'
import type { Fen } from '@/core/wire'

/** Something planned or done for a customer on a day, as the list shows it. */
export interface ShownItem {
  kind: '销售' | '耗卡'
  name: string
  /** "x2"; empty for cards, which have no count. */
  count: string
  amount: Fen
  /** Whether it was done, and whether that had been planned. */
  isDone: boolean
  isSurprise: boolean
}

const isCard = ({ extType = '' }: DayItem) => ['CARD_RECHARGE', 'CARD_PURCHASE'].includes(extType)

function describeItem(item: DayItem, kind: ShownItem['kind'], isSurprise: boolean): ShownItem {
  const { num, amount = 0, isComplete } = item
  const names = item.item.map(({ name }) => name)
  return {
    kind,
    name: (isSurprise ? names.slice(0, 1) : names).join('+') || '--',
    count: isCard(item) || num === undefined ? '' : num ? `x${num}` : 'x不限',
    amount: isSurprise ? amount : amount * (num || 1),
    isDone: isSurprise || isComplete === 'Y',
    isSurprise,
  }
}

/** Lists what was sold and used without a plan, and what was planned. */
export const itemsOf = ({ surpriseItems, items, serviceSurpriseItems, serviceItems }: DayLine): ShownItem[] => [
  ...(surpriseItems ?? []).map(item => describeItem(item, '销售', true)),
  ...(items ?? []).map(item => describeItem(item, '销售', false)),
  ...(serviceSurpriseItems ?? []).map(item => describeItem(item, '耗卡', true)),
  ...(serviceItems ?? []).map(item => describeItem(item, '耗卡', false)),
]
