import type { PointRecord } from '@/core/records/history'
import type { EpochMs, Fen, Id } from '@/core/wire'
import { articleIds, moneyIn } from '../../salon/figures'
import type { Bill, Customer } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { billsOf, sortByTime, withCancellation } from './bills'

interface Change extends PointRecord {
  at: EpochMs
  /** In hundredths; negative if points are deducted. */
  point: number
  /** Set if a cancelled bill's points are deducted: when the customer got them. */
  earnedAt?: EpochMs
}

/** Returns the points for a payment, in hundredths: one point for every ten yuan. */
const pointsFor = (money: Fen) => Math.trunc(money / 1000) * 100
/** Points for a visit, in hundredths. */
const forVisit = 500
/** Points for the first purchase of an invited friend, in hundredths. */
const forFriend = 10_000

const reverseChange = ({ point, at }: Change) => ({ point: -point, earnedAt: at })

/** Returns the points that the customer got for a bill. If the bill was cancelled, the list also contains the deduction of these points. */
function pointsFromBill(bill: Bill): Change[] {
  if (!bill.settledTime) return []
  const isCard = bill.type !== 'CONSUME'
  const forMoney = bill.purchaseList.flatMap(({ item, billExtList }) =>
    billExtList.map(({ billPaymentList, lastUpdateTs: at }) => {
      const type = isCard
        ? `${bill.type === 'REFUND_CARD' ? 'CARD_RECHARGE' : bill.type}_CONFIG`
        : articleIds.has(item[0]!.id)
          ? 'CASH_GOODS'
          : 'CASH_ITEM'
      return { type, at, point: pointsFor(moneyIn(billPaymentList)) }
    }),
  )
  const visit = bill.consumeList.length ? [{ type: 'CASHIER_CONSUME', at: bill.submitTime, point: forVisit }] : []
  return [...forMoney, ...visit].filter(({ point }) => point).flatMap(change => withCancellation(bill, change, reverseChange))
}

function pointsFromFriends(salon: Salon, customerId: Id): Change[] {
  return salon.customers
    .where(({ inviteCustomerId }) => inviteCustomerId === customerId)
    .flatMap(({ id, name }: Customer) => {
      const first = billsOf(salon, id).find(
        ({ status, settledTime, purchaseList }) => status === 'NORMAL' && !!settledTime && purchaseList.length > 0,
      )
      if (!first) return []
      const relation = { relationCustomerId: id, sourceCustomerId: id, relationCustomer: { name } }
      return [{ type: 'PURCHASE', at: first.submitTime, point: forFriend, ...relation }]
    })
}

/**
 * Returns the change history of a customer's points, latest first. Points that are left at the end of a year expire. If a bill is cancelled
 * after that, its points aren't deducted again.
 */
export function pointHistory(salon: Salon, customerId: Id): PointRecord[] {
  const corrections = salon.corrections.where(each => each.customerId === customerId && !!each.point)
  const changes = sortByTime<Change>([
    ...billsOf(salon, customerId).flatMap(pointsFromBill),
    ...pointsFromFriends(salon, customerId),
    ...corrections.map(({ type, at, point = 0 }) => ({ type, at, point })),
  ])
  const records: Change[] = []
  let [left, expiry, lastExpiry] = [0, Infinity, 0]
  function removeExpired(now: EpochMs) {
    if (left <= 0 || now < expiry) return
    records.push({ type: 'POINT_CLEAR', at: expiry, point: -left })
    left = 0
    lastExpiry = expiry
  }
  for (const change of changes) {
    removeExpired(change.at)
    if (change.earnedAt && change.earnedAt < lastExpiry) continue
    expiry = new Date(new Date(change.at).getFullYear() + 1, 0).getTime()
    left += change.point
    records.push(change)
  }
  removeExpired(Date.now())
  return records.map(({ at: recordTime, earnedAt: _, ...record }) => ({ ...record, recordTime })).reverse()
}

/** Returns a customer's present points, in hundredths. */
export const pointsOf = (salon: Salon, customerId: Id) => pointHistory(salon, customerId).reduce((sum, { point = 0 }) => sum + point, 0)
