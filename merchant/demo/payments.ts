import type { BillPayment } from '@/core/records/bill'
import type { Fen } from '@/core/wire'
import { paymentTypes } from '../salon/config/models'
import type { CustomerCard } from '../salon/records'
import type { Random } from './random'

export const tenYuan = 1000
const owableFrom = 100 * tenYuan

/** The ways in which a bill is paid. */
export function createPayments(random: Random) {
  function takeMoney(amount: Fen): BillPayment {
    const { code, name } = random.pick(paymentTypes)
    return { payType: code, payTypeName: name, amount }
  }

  /** A tenth comes from the bonus money, while there is some. */
  function takeFromCard(card: CustomerCard, price: Fen): BillPayment[] {
    const bonus = Math.min(card.bonus, Math.floor(price / 10))
    card.bonus -= bonus
    card.balance -= price - bonus
    const payments = [{ payType: 'CARD', payTypeName: '卡金', amount: price - bonus }]
    return bonus ? [...payments, { payType: 'BONUS', payTypeName: '赠金', amount: bonus }] : payments
  }

  return {
    takeMoney,

    /** From her card while it holds enough, else in money; now and then a part is left owing. */
    pay(card: CustomerCard | undefined, price: Fen, discount: 'serviceDiscount' | 'goodsDiscount'): BillPayment[] {
      const cardPrice = card ? Math.round((price * card[discount]) / 100) : Infinity
      if (card && card.balance >= cardPrice) return takeFromCard(card, cardPrice)
      if (price < owableFrom || !random.chance(0.06)) return [takeMoney(price)]
      const owed = Math.floor(price / 3 / tenYuan) * tenYuan
      return [takeMoney(price - owed), { payType: 'DEBT', payTypeName: '欠款', amount: owed }]
    },
  }
}
