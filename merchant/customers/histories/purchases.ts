import type { PurchaseRecord } from '@/core/records/history'
import type { Id } from '@/core/wire'
import { articleIds } from '../../salon/figures'
import { total } from '../../salon/payments'
import type { Bill, PurchaseLine } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { billsOf, billTime } from './bills'

export const kindsOfItem = ['NORMAL', 'TRIAL', 'GOODS'] as const
export type KindOfItem = (typeof kindsOfItem)[number]

const itemKind = ({ item, itemType }: PurchaseLine): KindOfItem =>
  articleIds.has(item[0]!.id) ? 'GOODS' : itemType === 'TRIAL' ? 'TRIAL' : 'NORMAL'

/** Returns the type of a bill line, or `undefined` for usual purchases. */
const purchaseType = ({ itemType }: PurchaseLine) => (itemType === 'GOODS_BONUS' ? 'BONUS' : itemType)

/**
 * Whether a bill belongs in the list of purchases: it is settled and not cancelled, and is neither for a card nor an exchange, which
 * have their own lists, nor a debt taken over from another shop.
 */
const isPurchase = ({ type, status, settledTime, isSwap, no }: Bill) =>
  type === 'CONSUME' && status === 'NORMAL' && !!settledTime && isSwap !== 'Y' && !no.startsWith('Z')

/**
 * Returns a customer's purchases, latest first: one record for each bill, with the bill's items of these `kinds`. Leaves out bills in which
 * all of these items were gifts.
 */
export function purchasesOf(salon: Salon, customerId: Id, kinds: KindOfItem[]): PurchaseRecord[] {
  return billsOf(salon, customerId)
    .filter(isPurchase)
    .flatMap(bill => {
      const lines = bill.purchaseList.filter(line => kinds.includes(itemKind(line)))
      if (!lines.some(line => !purchaseType(line) || purchaseType(line) === 'TRIAL')) return []
      const items = lines.map(line => ({
        name: line.item.map(({ name }) => name).join('+'),
        shortName: line.item.map(item => ('shortName' in item && item.shortName) || item.name).join('+'),
        itemType: purchaseType(line),
        times: line.num,
        isUnLimitTimes: line.isUnLimitTimes,
      }))
      return [{ id: bill.id, items, amount: total(lines), consumeTime: billTime(bill) }]
    })
    .reverse()
}
