import type { Bill, BillCard } from '@/core/records/bill'
import { money } from '@/core/format/amounts'
import type { BillNames } from './names'

/** Returns the discounts of a card, such as "项目8折，卖品10折", where "10折" is the full price. */
function describeDiscount({ serviceDiscount, goodsDiscount }: BillCard) {
  const parts = [serviceDiscount && `项目${serviceDiscount / 10}折`, goodsDiscount && `卖品${goodsDiscount / 10}折`]
  return parts.filter(Boolean).join('，')
}

export function getBillCustomer({ type, customer, customerCard, billPaymentList = [] }: Bill, names: BillNames) {
  if (!customer?.name) return
  const { shopId, distributionUserNo, distributionSubUserNo, stage, classifyCode, classifySubCode, classifyThdCode } = customer
  const usesCard = type === 'CARD_RECHARGE' || billPaymentList.some(({ payType }) => ['CARD', 'BONUS'].includes(payType))
  return {
    ...customer,
    shopName: names.shops[shopId!],
    classes: [stage, classifyCode, classifySubCode, classifyThdCode].flatMap(code => names.classes[code ?? ''] ?? []),
    /** Names of the adviser and the beautician. */
    distribution: [distributionUserNo, distributionSubUserNo].flatMap(no => names.staff[`${no}_${shopId}`] ?? []).join('、'),
    card:
      usesCard && customerCard
        ? {
            cardTypeName: customerCard.cardTypeName,
            cardNo: customerCard.cardNo,
            balance: money(customerCard.balance),
            bonus: money(customerCard.bonus),
            discount: describeDiscount(customerCard),
          }
        : undefined,
  }
}

export type BillCustomerInfo = NonNullable<ReturnType<typeof getBillCustomer>>
