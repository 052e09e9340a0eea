import type { PointRecord } from '@/core/records/history'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { articleIds, moneyIn } from '../salon/figures'
import type { Bill, Customer } from '../salon/records'
import type { Salon } from '../salon/salon'
import { billsOf, inOrder, withUndoing } from './bills'

interface Change extends PointRecord {
  at: EpochMs
  point: number
}

/** In hundredths, as they travel: one for every ten yuan, some for each visit, and more for a friend who buys something. */
const pointsFor = (money: Fen) => Math.trunc(money / 1000) * 100
const forVisit = 500
const forFriend = 10_000

const giveBack = ({ point }: Change) => ({ point: -point })

function earned(bill: Bill): Change[] {
  const isCard = bill.type !== 'CONSUME'
  const forMoney = bill.purchaseList.flatMap(({ item, billExtList }) => billExtList.map(({ billPaymentList, lastUpdateTs: at }) => {
    const type = isCard ? `${bill.type === 'REFUND_CARD' ? 'CARD_RECHARGE' : bill.type}_CONFIG` : articleIds.has(item[0].id) ? 'CASH_GOODS' : 'CASH_ITEM'
    return { type, at, point: pointsFor(moneyIn(billPaymentList)) }
  }))
  const visit = bill.consumeList.length ? [{ type: 'CASHIER_CONSUME', at: bill.submitTime, point: forVisit }] : []
  return [...forMoney, ...visit].filter(({ point }) => point).flatMap(change => withUndoing(bill, change, giveBack))
}

/** Of each friend she has brought, the first purchase. */
function thanksTo(salon: Salon, customerId: Id): Change[] {
  return salon.customers.where(({ inviteCustomerId }) => inviteCustomerId === customerId).flatMap(({ id, name }: Customer) => {
    const first = billsOf(salon, id).find(({ status, purchaseList }) => status === 'NORMAL' && purchaseList.length)
    if (!first) return []
    const relation = { relationCustomerId: id, sourceCustomerId: id, relationCustomer: { name } }
    return [{ type: 'PURCHASE', at: first.submitTime, point: forFriend, ...relation }]
  })
}

/** Points a customer has won and spent, the latest first. What is left of a year's ends with it. */
export function pointHistory(salon: Salon, customerId: Id): PointRecord[] {
  const corrections = salon.corrections.where(each => each.customerId === customerId && !!each.point)
  const changes = inOrder<Change>([
    ...billsOf(salon, customerId).flatMap(earned),
    ...thanksTo(salon, customerId),
    ...corrections.map(({ type, at, point = 0 }) => ({ type, at, point })),
  ])
  const records: Change[] = []
  let [left, year] = [0, 0]
  for (const change of changes) {
    const now = new Date(change.at).getFullYear()
    if (left > 0 && now !== year) {
      records.push({ type: 'POINT_CLEAR', at: new Date(now, 0, 1).getTime(), point: -left })
      left = 0
    }
    year = now
    left += change.point
    records.push(change)
  }
  return records.map(({ at: recordTime, ...record }) => ({ ...record, recordTime })).reverse()
}

export const pointsOf = (salon: Salon, customerId: Id) =>
  pointHistory(salon, customerId).reduce((sum, { point = 0 }) => sum + point, 0)
