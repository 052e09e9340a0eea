import type { EpochMs } from '@/core/wire'
import { createPurchaseLine, type Sale } from '../salon/bill-lines'
import { cardTypes } from '../config/catalogue'
import type { CardType, Customer, CustomerCard, PurchaseLine } from '../salon/records'
import type { Salon } from '../salon/salon'
import { createPayments, roundDown } from './payments'
import type { Random } from './random'
import type { Holdings } from './simulated-customer'

export const cardTerms = ({ id, name, serviceDiscount, goodsDiscount }: CardType) => ({
  cardTypeId: id,
  cardType: { id, name },
  serviceDiscount,
  goodsDiscount,
})

/**
 * Returns functions that sell and refund member cards. They change the card's balance, and return the line that the caller adds to a
 * bill.
 */
export function createMemberCards({ cards }: Salon, random: Random) {
  const { takeMoney } = createPayments(random)

  function addCard(customer: Customer, type: CardType, at: EpochMs) {
    return cards.add({
      customerId: customer.id,
      status: 'NORMAL',
      ...cardTerms(type),
      cardNo: `8${customer.no}`,
      balance: type.price,
      bonus: type.bonusAmount,
      shopId: customer.shopId!,
      createTs: at,
      remark: [],
    })
  }

  return {
    /**
     * Sells a random card, or tops up the card that the customer has. If the price is that of a better card, the customer's card becomes
     * that card.
     */
    sell(holdings: Holdings, sale: Sale): PurchaseLine {
      const type = random.pick(cardTypes)
      const { id, name, price, bonusAmount } = type
      const sold = createPurchaseLine([{ id, name, bonusAmount }], [takeMoney(price)], sale)
      const { card } = holdings
      if (!card) {
        holdings.card = addCard(holdings.customer, type, sale.at)
        return sold
      }
      card.balance += price
      card.bonus += bonusAmount
      const isBetter = price > cardTypes.find(each => each.id === card.cardTypeId)!.price
      if (!isBetter) return sold
      Object.assign(card, cardTerms(type))
      return { ...sold, ext: { upgradeCardType: { cardTypeName: name } } }
    },

    refund(card: CustomerCard, share: number, sale: Sale): PurchaseLine {
      const balance = roundDown(card.balance * share)
      const bonus = roundDown(card.bonus * share)
      card.balance -= balance
      card.bonus -= bonus
      const { id, name } = card.cardType
      return {
        ...createPurchaseLine([{ id, name, bonusAmount: -bonus }], [takeMoney(-balance * 0.9)], sale),
        amount: -balance,
        ext: { refundCard: { type: share < 1 ? '部分退款' : '全额退款' } },
      }
    },
  }
}
