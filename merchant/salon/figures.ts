import type { EpochMs, Fen, Id } from '@/core/wire'
import type { Bill, StaffShare } from './records'

export interface Scope {
  /** First moment counted, and the first no longer counted. */
  from: EpochMs
  until: EpochMs
  shopId?: Id
  /** Only what this member of staff is credited with. */
  userId?: Id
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
}

/** What a time brought, added up from its bills. Money repaid later counts on the day it came. */
export function addUp(bills: Iterable<Bill>, { from, until, shopId, userId }: Scope): Figures {
  const figures: Figures = {
    cash: 0,
    card: 0,
    consume: 0,
    customerCount: 0,
    customerTimes: 0,
    customerDevelop: 0,
    customerHold: 0,
    propertyCount: 0,
  }
  const customers = new Set<Id>()
  const isIn = (time: EpochMs) => time >= from && time < until
  const isCredited = (shares: StaffShare[]) => userId === undefined || shares.some(share => share.userId === userId)

  for (const bill of bills) {
    if (!bill.settledTime || bill.status !== 'NORMAL') continue
    if (shopId !== undefined && bill.shopId !== shopId) continue

    for (const payment of bill.purchaseList.flatMap(line => line.billExtList)) {
      if (!isIn(payment.lastUpdateTs) || !isCredited(payment.billUserList)) continue
      for (const { payType, amount } of payment.billPaymentList) {
        if (payType === 'CARD') figures.card += amount
        else if (payType !== 'DEBT' && payType !== 'BONUS') figures.cash += amount
      }
    }

    const used = isIn(bill.submitTime) ? bill.consumeList.filter(line => isCredited(line.billUserList)) : []
    if (!used.length) continue
    customers.add(bill.customerId)
    figures.customerTimes += 1
    figures.propertyCount += used.length
    for (const line of used) figures.consume += line.worth
    if (bill.isNewCustomer === 'Y') figures.customerDevelop += 1
    if (bill.isNewMember === 'Y') figures.customerHold += 1
  }
  figures.customerCount = customers.size
  return figures
}
