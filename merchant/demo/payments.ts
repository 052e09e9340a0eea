import type { BillPayment } from '@/core/records/bill'
import type { Fen } from '@/core/wire'
import { paymentTypes } from '../salon/config/models'
import type { CustomerCard } from '../salon/records'
import type { Random } from './random'

export const tenYuan = 1000
/** The lowest price that can be partly owed. */
const minDebtPrice = 100 * tenYuan

/** Chooses how bills are paid. */
export function createPayments(random: Random) {
  function takeMoney(amount: Fen): BillPayment {
    const { code, name } = random.pick(paymentTypes)
    return { payType: code, payTypeName: name, amount }
  }

  /** Takes a tenth from the bonus money while there is some. */
  function takeFromCard(card: CustomerCard, price: Fen): BillPayment[] {
    const bonus = Math.min(card.bonus, Math.floor(price / 10))
    card.bonus -= bonus
    card.balance -= price - bonus
    const payments = [{ payType: 'CARD', payTypeName: '卡金', amount: price - bonus }]
    return bonus ? [...payments, { payType: 'BONUS', payTypeName: '赠金', amount: bonus }] : payments
  }

  return {
    takeMoney,

    /** Pays by card if the balance is sufficient, otherwise in money, sometimes with a debt. */
    pay(card: CustomerCard | undefined, price: Fen, discount: 'serviceDiscount' | 'goodsDiscount'): BillPayment[] {
      const cardPrice = card ? Math.round((price * card[discount]) / 100) : Infinity
      if (card && card.balance >= cardPrice) return takeFromCard(card, cardPrice)
      if (price < minDebtPrice || !random.chance(0.06)) return [takeMoney(price)]
      const owed = Math.floor(price / 3 / tenYuan) * tenYuan
      return [takeMoney(price - owed), { payType: 'DEBT', payTypeName: '欠款', amount: owed }]
    },
  }
}
