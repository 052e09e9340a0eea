import type { PositionNo } from '@/core/records/staff'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { goods, services } from '../config/catalogue'
import type { Period } from './periods'
import type { Bill, StaffShare } from './records'

/** Selects the employees whose work is counted. Without `userIds`, the work of all employees is counted. */
export interface Credited {
  userIds?: Id[]
  /** Positions by the employee's id. For these employees, only what they did in these positions is counted. */
  positions?: Record<Id, PositionNo[]>
}

export interface Scope extends Period, Credited {
  shopId?: Id
}

export const isCredited = (shares: StaffShare[], { userIds, positions = {} }: Credited) =>
  !userIds || shares.some(share => userIds.includes(share.userId) && (positions[share.userId]?.includes(share.positionNo!) ?? true))

export interface Figures {
  /** Money received, without payments with member cards. */
  cash: Fen
  /** Payments with member cards. */
  card: Fen
  /** Value of the services that customers have received. */
  consume: Fen
  customerCount: number
  customerTimes: number
  /** Number of customers who came for the first time. */
  customerDevelop: number
  /** Number of customers who became members. */
  customerHold: number
  propertyCount: number
  /** Sales of goods, including those paid with member cards. */
  goods: Fen
  /** Commissions of the employees for sales. */
  commissionFee: Fen
  /** Commissions of the employees for services. */
  manualFee: Fen
  workMinutes: number
}

/** Converts the counts to hundredths, as the app expects them. Amounts and minutes stay the same. */
export const inHundredths = ({ customerCount, customerTimes, customerDevelop, customerHold, propertyCount, ...rest }: Figures) => ({
  ...rest,
  customerCount: customerCount * 100,
  customerTimes: customerTimes * 100,
  customerDevelop: customerDevelop * 100,
  customerHold: customerHold * 100,
  propertyCount: propertyCount * 100,
})

export const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 100) : 0)

export const roundToYuan = (amount: Fen): Fen => Math.round(amount / 100) * 100

/** Share of the received money that employees get as commission for sales. */
export const commissionRate = 0.03
/** Share of the services' value that employees get as commission for services. */
export const manualRate = 0.08

/** Types of payments that bring no money: bonus money is a gift, and debts haven't been paid. */
const unpaidTypes = new Set(['BONUS', 'DEBT', 'DEBT_TRANSFER', 'DEBT_CLEAR'])

/**
 * Returns the money received with these payments. Payments with a member card don't count, because the money was received when the card was
 * bought.
 */
export const moneyIn = (payments: { payType: string; amount: Fen }[]): Fen =>
  payments.reduce((sum, { payType, amount }) => (payType === 'CARD' || unpaidTypes.has(payType) ? sum : sum + amount), 0)

export const articleIds = new Set(goods.map(({ id }) => id))
const minutesById = new Map(services.map(({ id, minutes }) => [id, minutes]))
export const minutesOf = (items: { id: Id }[]) => items.reduce((sum, { id }) => sum + (minutesById.get(id) ?? 0), 0)

/** Whether a bill was entered in a period, or a debt from it was repaid in the period. Only such bills change the period's figures. */
export function isBillOfPeriod({ submitTime, purchaseList }: Bill, { from, until }: Period) {
  const isInPeriod = (time: EpochMs) => time >= from && time < until
  return isInPeriod(submitTime) || purchaseList.some(({ billExtList }) => billExtList.some(each => isInPeriod(each.lastUpdateTs)))
}

/**
 * Returns the figures of a period, calculated from these bills. Leaves out open and cancelled bills, and the work of employees who
 * aren't in the scope. Repayments of debts count on the day of the repayment.
 */
export function addUp(bills: Iterable<Bill>, { from, until, shopId, ...credited }: Scope): Figures {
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

  for (const bill of bills) {
    if (!bill.settledTime || bill.status !== 'NORMAL') continue
    if (shopId !== undefined && bill.shopId !== shopId) continue

    for (const { item, billExtList } of bill.purchaseList) {
      for (const payment of billExtList) {
        if (!isInPeriod(payment.lastUpdateTs) || !isCredited(payment.billUserList, credited)) continue
        for (const { payType, amount } of payment.billPaymentList) {
          if (unpaidTypes.has(payType)) continue
          figures[payType === 'CARD' ? 'card' : 'cash'] += amount
          if (articleIds.has(item[0]!.id)) figures.goods += amount
        }
      }
    }

    const used = isInPeriod(bill.submitTime) ? bill.consumeList.filter(line => isCredited(line.billUserList, credited)) : []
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
  figures.commissionFee = roundToYuan(figures.cash * commissionRate)
  figures.manualFee = roundToYuan(figures.consume * manualRate)
  return figures
}
