import type { EpochMs, Fen, Id } from '@/core/wire'
import { goods, services } from './config/catalogue'
import type { Bill, StaffShare } from './records'

export interface Scope {
  /** First moment counted, and the first no longer counted. */
  from: EpochMs
  until: EpochMs
  shopId?: Id
  /** Only what these members of staff are credited with. */
  userIds?: Id[]
}

export interface Figures {
  /** Money taken. */
  cash: Fen
  /** Paid out of members' cards. */
  card: Fen
  /** What the services done were worth. */
  consume: Fen
  customerCount: number
  customerTimes: number
  /** Customers who came for the first time, and those who became members. */
  customerDevelop: number
  customerHold: number
  propertyCount: number
  /** Money taken for articles, cards' money included. */
  goods: Fen
  /** What the salon owes its staff: a share of the money taken, and of the worth of the services done. */
  commissionFee: Fen
  manualFee: Fen
  /** Minutes of services done. */
  workMinutes: number
}

/** Counts travel in hundredths, as amounts do. */
export const inHundredths = ({ customerCount, customerTimes, customerDevelop, customerHold, propertyCount, ...rest }: Figures) => ({
  ...rest,
  customerCount: customerCount * 100,
  customerTimes: customerTimes * 100,
  customerDevelop: customerDevelop * 100,
  customerHold: customerHold * 100,
  propertyCount: propertyCount * 100,
})

export const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

const commission = 0.03
const manual = 0.08

/** Bonus money was a gift, and a debt is no money, wherever it goes. */
const isNoMoney = new Set(['BONUS', 'DEBT', 'DEBT_TRANSFER', 'DEBT_CLEAR'])

/** The money among payments. What a card pays came when it was bought. */
export const moneyIn = (payments: { payType: string; amount: Fen }[]): Fen =>
  payments.reduce((sum, { payType, amount }) => (payType === 'CARD' || isNoMoney.has(payType) ? sum : sum + amount), 0)

export const articleIds = new Set(goods.map(({ id }) => id))
const minutesOf = new Map(services.map(({ id, minutes }) => [id, minutes]))

/** What a time brought, added up from its bills. Money repaid later counts on the day it came. */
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
  const isIn = (time: EpochMs) => time >= from && time < until
  const isCredited = (shares: StaffShare[]) => !userIds || shares.some(share => userIds.includes(share.userId))

  for (const bill of bills) {
    if (!bill.settledTime || bill.status !== 'NORMAL') continue
    if (shopId !== undefined && bill.shopId !== shopId) continue

    for (const { item, billExtList } of bill.purchaseList) {
      for (const payment of billExtList) {
        if (!isIn(payment.lastUpdateTs) || !isCredited(payment.billUserList)) continue
        for (const { payType, amount } of payment.billPaymentList) {
          if (isNoMoney.has(payType)) continue
          figures[payType === 'CARD' ? 'card' : 'cash'] += amount
          if (articleIds.has(item[0].id)) figures.goods += amount
        }
      }
    }

    const used = isIn(bill.submitTime) ? bill.consumeList.filter(line => isCredited(line.billUserList)) : []
    if (!used.length) continue
    customers.add(bill.customerId)
    figures.customerTimes += 1
    figures.propertyCount += used.length
    for (const { worth, item } of used) {
      figures.consume += worth
      figures.workMinutes += item.reduce((sum, { id }) => sum + (minutesOf.get(id) ?? 0), 0)
    }
    if (bill.isNewCustomer === 'Y') figures.customerDevelop += 1
    if (bill.isNewMember === 'Y') figures.customerHold += 1
  }
  figures.customerCount = customers.size
  figures.commissionFee = Math.round(figures.cash * commission)
  figures.manualFee = Math.round(figures.consume * manual)
  return figures
}
