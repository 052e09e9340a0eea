import type { EpochMs, Fen, Id } from '@/core/wire'
import { goods, services } from './config/catalogue'
import type { Bill, StaffShare } from './records'

export interface Scope {
  /** Inclusive start and exclusive end. */
  from: EpochMs
  until: EpochMs
  shopId?: Id
  /** Counts only work credited to these employees. */
  userIds?: Id[]
}

export interface Figures {
  /** Money received. */
  cash: Fen
  /** Payments from members' cards. */
  card: Fen
  /** The worth of the services done. */
  consume: Fen
  customerCount: number
  customerTimes: number
  /** Customers who came for the first time, and new members. */
  customerDevelop: number
  customerHold: number
  propertyCount: number
  /** Sales of goods, including payments from cards. */
  goods: Fen
  /** The employees' shares of the money received, and of the worth of services. */
  commissionFee: Fen
  manualFee: Fen
  /** Minutes of services done. */
  workMinutes: number
}

/** Counts are sent in hundredths, like amounts. */
export const inHundredths = ({ customerCount, customerTimes, customerDevelop, customerHold, propertyCount, ...rest }: Figures) => ({
  ...rest,
  customerCount: customerCount * 100,
  customerTimes: customerTimes * 100,
  customerDevelop: customerDevelop * 100,
  customerHold: customerHold * 100,
  propertyCount: propertyCount * 100,
})

export const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

/** The employees' shares of the money received, and of the worth of services. */
export const commissionRate = 0.03
export const manualRate = 0.08

/** Payments that bring no money: bonus money is a gift, and debts are unpaid. */
const unpaidTypes = new Set(['BONUS', 'DEBT', 'DEBT_TRANSFER', 'DEBT_CLEAR'])

/** The money received by these payments. Card payments don't count, since the card was paid when it was bought. */
export const moneyIn = (payments: { payType: string; amount: Fen }[]): Fen =>
  payments.reduce((sum, { payType, amount }) => (payType === 'CARD' || unpaidTypes.has(payType) ? sum : sum + amount), 0)

export const articleIds = new Set(goods.map(({ id }) => id))
const minutesById = new Map(services.map(({ id, minutes }) => [id, minutes]))
/** How long services take. */
export const minutesOf = (items: { id: Id }[]) => items.reduce((sum, { id }) => sum + (minutesById.get(id) ?? 0), 0)

/** Calculates the figures of a period from the bills. Repaid debts count on the day of the repayment. */
export function addUp(bills: Iterable<Bill>, { from, until, shopId, userIds }: Scope): Figures {
  const figures: Figures = {
    cash: 0,
    card: 0,
    consume: 0,
    customerCount: 0,
    customerTimes: 0,
    customerDevelop: 0,
    customerHold: 0,
    propertyCount: 0,
    goods: 0,
    commissionFee: 0,
    manualFee: 0,
    workMinutes: 0,
  }
  const customers = new Set<Id>()
  const isInPeriod = (time: EpochMs) => time >= from && time < until
  const isCredited = (shares: StaffShare[]) => !userIds || shares.some(share => userIds.includes(share.userId))

  for (const bill of bills) {
    if (!bill.settledTime || bill.status !== 'NORMAL') continue
    if (shopId !== undefined && bill.shopId !== shopId) continue

    for (const { item, billExtList } of bill.purchaseList) {
      for (const payment of billExtList) {
        if (!isInPeriod(payment.lastUpdateTs) || !isCredited(payment.billUserList)) continue
        for (const { payType, amount } of payment.billPaymentList) {
          if (unpaidTypes.has(payType)) continue
          figures[payType === 'CARD' ? 'card' : 'cash'] += amount
          if (articleIds.has(item[0].id)) figures.goods += amount
        }
      }
    }

    const used = isInPeriod(bill.submitTime) ? bill.consumeList.filter(line => isCredited(line.billUserList)) : []
    if (!used.length) continue
    customers.add(bill.customerId)
    figures.customerTimes += 1
    figures.propertyCount += used.length
    for (const { worth, item } of used) {
      figures.consume += worth
      figures.workMinutes += minutesOf(item)
    }
    if (bill.isNewCustomer === 'Y') figures.customerDevelop += 1
    if (bill.isNewMember === 'Y') figures.customerHold += 1
  }
  figures.customerCount = customers.size
  figures.commissionFee = Math.round(figures.cash * commissionRate)
  figures.manualFee = Math.round(figures.consume * manualRate)
  return figures
}
