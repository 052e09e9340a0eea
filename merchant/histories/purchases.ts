import type { PurchaseRecord } from '@/core/records/history'
import type { Id } from '@/core/wire'
import { articleIds } from '../salon/figures'
import { total } from '../salon/payments'
import type { Bill, PurchaseLine } from '../salon/records'
import type { Salon } from '../salon/salon'
import { billsOf, dayOf } from './bills'

export const kindsOfItem = ['NORMAL', 'TRIAL', 'GOODS'] as const
export type KindOfItem = (typeof kindsOfItem)[number]

const kindOf = ({ item, itemType }: PurchaseLine): KindOfItem =>
  articleIds.has(item[0].id) ? 'GOODS' : itemType === 'TRIAL' ? 'TRIAL' : 'NORMAL'

const originOf = ({ itemType }: PurchaseLine) => (itemType === 'GOODS_BONUS' ? 'BONUS' : itemType)

/** Cards have a history of their own, and so have exchanges; a debt that has moved here was no purchase. */
const isPurchase = ({ type, status, isSwap, no }: Bill) =>
  type === 'CONSUME' && status === 'NORMAL' && isSwap !== 'Y' && !no.startsWith('Z')

/** What a customer has bought of these kinds, a bill at a time and with what it took for them; the latest first. */
export function purchasesOf(salon: Salon, customerId: Id, kinds: KindOfItem[]): PurchaseRecord[] {
  return billsOf(salon, customerId).filter(isPurchase).flatMap(bill => {
    const lines = bill.purchaseList.filter(line => kinds.includes(kindOf(line)))
    if (!lines.some(line => !originOf(line) || originOf(line) === 'TRIAL')) return []
    const items = lines.map(line => ({
      name: line.item.map(({ name }) => name).join('+'),
      shortName: line.item.map(item => ('shortName' in item && item.shortName) || item.name).join('+'),
      itemType: originOf(line),
      times: line.num,
      isUnLimitTimes: line.isUnLimitTimes,
    }))
    return [{ id: bill.id, items, amount: total(lines), consumeTime: dayOf(bill) }]
  }).reverse()
}
