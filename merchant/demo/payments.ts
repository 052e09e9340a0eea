import type { Fen } from '@/core/wire'
import { paymentTypes } from '../config/models'
import type { BillPayment, CustomerCard } from '../salon/records'
import type { Random } from './random'

const tenYuan = 1000
/** Returns an amount rounded down to ten yuan. All simulated payments are rounded, so that prices and figures have no decimals. */
export const roundDown = (amount: Fen): Fen => Math.floor(amount / tenYuan) * tenYuan
const minDebtPrice = 100 * tenYuan

export function createPayments(random: Random) {
  function takeMoney(amount: Fen): BillPayment {
    const { code, name } = random.pick(paymentTypes)
    return { payType: code, payTypeName: name, amount }
  }

  /**
   * Deducts a price from the card, which must contain enough money, and returns the payments. A tenth of the price is paid with the card's
   * bonus money, as long as there is some.
   */
  function takeFromCard(card: CustomerCard, price: Fen): BillPayment[] {
    const bonus = Math.min(card.bonus, roundDown(price / 10))
    card.bonus -= bonus
    card.balance -= price - bonus
    const payments = [{ payType: 'CARD', payTypeName: '卡金', amount: price - bonus }]
    return bonus ? [...payments, { payType: 'BONUS', payTypeName: '赠金', amount: bonus }] : payments
  }

  return {
    takeMoney,

    pay(card: CustomerCard | undefined, price: Fen, discount: 'serviceDiscount' | 'goodsDiscount'): BillPayment[] {
      const cardPrice = card ? roundDown((price * card[discount]) / 100) : Infinity
      if (card && card.balance >= cardPrice) return takeFromCard(card, cardPrice)
      if (price < minDebtPrice || !random.chance(0.06)) return [takeMoney(price)]
      const owed = roundDown(price / 3)
      return [takeMoney(price - owed), { payType: 'DEBT', payTypeName: '欠款', amount: owed }]
    },
  }
}
