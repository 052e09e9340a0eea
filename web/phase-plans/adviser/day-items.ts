import type { DayItem, DayLine } from '../records/phase-report'
import type { Fen } from '@/core/wire'

interface ShownItem {
  kind: '销售' | '耗卡'
  name: string
  /** Number of pieces, such as "x2". Empty for cards, because they have no count. */
  count: string
  amount?: Fen
  isDone: boolean
  /** Whether the item was sold or used without a plan. */
  isSurprise: boolean
}

const isCard = ({ extType = '' }: DayItem) => ['CARD_RECHARGE', 'CARD_PURCHASE'].includes(extType)

/**
 * Describes an item of a day, with its total amount. The `amount` of a planned item is for one unit, or for all if their number is
 * unlimited; that of an unplanned item (`isSurprise`) is already the total.
 */
function describeItem(item: DayItem, kind: ShownItem['kind'], isSurprise: boolean): ShownItem {
  const { num, amount, isComplete } = item
  const names = item.item.map(({ name }) => name)
  return {
    kind,
    name: (isSurprise ? names.slice(0, 1) : names).join('+') || '--',
    count: isCard(item) || num === undefined ? '' : num ? `x${num}` : 'x不限',
    amount: isSurprise || amount === undefined ? amount : amount * (num || 1),
    isDone: isSurprise || isComplete === 'Y',
    isSurprise,
  }
}

export const listDayItems = ({ surpriseItems, items, serviceSurpriseItems, serviceItems }: DayLine): ShownItem[] => [
  ...(surpriseItems ?? []).map(item => describeItem(item, '销售', true)),
  ...(items ?? []).map(item => describeItem(item, '销售', false)),
  ...(serviceSurpriseItems ?? []).map(item => describeItem(item, '耗卡', true)),
  ...(serviceItems ?? []).map(item => describeItem(item, '耗卡', false)),
]
