/*
 * Turns a customer's settled bills into a flat list of results, which are then held against
 * planned items to mark those that are done. Uses are dated by the bill's submit time, purchases
 * by the update time of each payment entry, so one bill can contribute to several periods.
 */
import type { CustomerResult, PlanItem } from '@/phase-plans/records/phase-plan'
import type { EpochMs, Id } from '@/core/wire'
import { moneyIn } from '../salon/figures'
import { total } from '../salon/payments'
import type { Period } from '../salon/periods'
import type { Bill } from '../salon/records'
import { markCompleteItems } from './plan-completion'

interface Wanted extends Period {
  customerId: Id
  shopId?: Id
}

/**
 * Returns what a customer bought and used in a period, the latest bill first, whichever employees sold it. A repayment of a debt counts
 * on the day of the repayment.
 */
export function listCustomerResults(bills: Bill[], { customerId, from, until, shopId }: Wanted): CustomerResult[] {
  const isInPeriod = (time: EpochMs) => time >= from && time < until
  // Without a `shopId`, the customer's bills of all shops count.
  const settled = bills.filter(
    bill => bill.customerId === customerId && bill.status === 'NORMAL' && !!bill.settledTime && (!shopId || bill.shopId === shopId),
  )
  // `filter` has made a new array, so `reverse` leaves the caller's bills in place. The latest
  // bill comes first only if `bills` is passed oldest first. A sale on a CONSUME bill is listed as
  // PURCHASE, so that it isn't mistaken for a use.
  return settled.reverse().flatMap(({ id, no: billNo, type, submitTime, consumeList, purchaseList }) => [
    ...(isInPeriod(submitTime) ? consumeList : []).map(({ item, num, worth, billUserList }): CustomerResult => ({
      id,
      billNo,
      item,
      num,
      amount: worth,
      extType: 'CONSUME',
      userId: billUserList[0]?.userId,
    })),
    ...purchaseList.flatMap(({ item, num, billExtList }) =>
      billExtList
        .filter(({ lastUpdateTs }) => isInPeriod(lastUpdateTs))
        .map(({ billPaymentList, billUserList }): CustomerResult => ({
          id,
          billNo,
          item,
          num,
          userId: billUserList[0]?.userId,
          extType: type === 'CONSUME' ? 'PURCHASE' : type,
          amount: moneyIn(billPaymentList) + total(billPaymentList.filter(({ payType }) => payType === 'CARD')),
        })),
    ),
  ])
}

/**
 * One shared name is enough for a match; numbers and ids aren't compared.
 */
export const markFinishedItems = (items: PlanItem[], results: CustomerResult[]): PlanItem[] =>
  markCompleteItems(items, results, (planned, done) => done.item.some(({ name }) => name === planned.name))
