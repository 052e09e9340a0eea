import type { CardRecord } from '@/core/records/history'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { total } from '../../salon/payments'
import type { Bill, CustomerCard } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { billsOf, billTime, sortByTime, withCancellation } from './bills'

interface Change extends Pick<CardRecord, 'type' | 'mode' | 'billId'> {
  cardId?: Id
  at: EpochMs
  consumeTime: EpochMs
  balance: Fen
  bonus: Fen
}

const reverseChange = ({ balance, bonus }: Change) => ({ balance: -balance, bonus: -bonus })

/** Returns how a bill has changed the balance and the bonus of a customer's card, without a later cancellation of the bill. */
function findBalanceChange(bill: Bill): Change {
  const about = { cardId: bill.cardId, billId: bill.id, at: bill.submitTime, consumeTime: billTime(bill) }
  if (bill.type === 'CONSUME') {
    const payments = bill.billPaymentList.filter(({ status }) => bill.status !== 'NORMAL' || status !== 'CANCEL')
    const paid = (payType: string) => total(payments.filter(each => each.payType === payType))
    return { ...about, type: 'CONSUME', balance: -paid('CARD'), bonus: -paid('BONUS') }
  }
  const cards = bill.purchaseList.filter(({ customerPropertyId }) => !customerPropertyId)
  const isRefund = bill.type === 'REFUND_CARD' || bill.isSwap === 'Y'
  return {
    ...about,
    type: isRefund ? 'CARD_OUT' : bill.type,
    balance: total(cards),
    bonus: cards.reduce((sum, { item }) => sum + (item[0]!.bonusAmount ?? 0), 0),
  }
}

/** Returns the changes of a customer's cards, latest first, with the balance after each change. */
export function cardHistory(salon: Salon, customerId: Id, cards: CustomerCard[]): (CardRecord & { cardId: Id })[] {
  const corrections = salon.corrections.where(each => each.customerId === customerId && !!each.cardId)
  const changes = sortByTime<Change>([
    ...corrections.map(({ balance = 0, bonus = 0, type, at, cardId }) => ({ cardId, type, at, consumeTime: at, balance, bonus })),
    ...billsOf(salon, customerId)
      .map(bill => [bill, findBalanceChange(bill)] as const)
      .filter(([, { balance, bonus }]) => balance || bonus)
      .flatMap(([bill, change]) => withCancellation(bill, change, reverseChange)),
  ])
  return cards
    .flatMap(({ id: cardId, cardType }) => {
      let [balanceAfter, bonusAfter] = [0, 0]
      return changes
        .filter(each => each.cardId === cardId)
        .map(({ at, ...change }) => {
          balanceAfter += change.balance
          bonusAfter += change.bonus
          return { at, record: { ...change, cardId, cardTypeName: cardType.name, balanceAfter, bonusAfter } }
        })
    })
    .sort((one, other) => one.at - other.at)
    .map(({ record }) => record)
    .reverse()
}
