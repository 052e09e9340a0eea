import type { PartName } from '@/targets/records/statement'
import type { EpochMs, YesNo } from '@/core/wire'
import { articleIds, isCredited, minutesOf, moneyIn, type Credited } from '../../salon/figures'
import { total } from '../../salon/payments'
import type { Period } from '../../salon/periods'
import type { Bill, ConsumeLine, PurchaseLine, StaffShare } from '../../salon/records'

/** What a bill line adds to a figure. Amounts are in fen, and counts are multiplied by 100. */
export interface Result {
  bill: Bill
  line: PurchaseLine | ConsumeLine
  at: EpochMs
  value: number
  isRepayment?: YesNo
  part?: PartName
}

export interface ResultScope extends Period, Credited {
  /** Whether the work of employees from other shops is left out. */
  hidesHelpers?: boolean
}

function findCashPart({ type }: Bill, isGoods: boolean): PartName {
  if (type === 'CARD_PURCHASE') return 'cashCardPur'
  if (type === 'CARD_RECHARGE') return 'cashCardRec'
  return isGoods ? 'cashGoods' : 'cashService'
}

/**
 * Returns, for each figure, the bill lines that contribute to it in a period. Repayments of debts count on the day of the repayment.
 * Leaves out open and cancelled bills.
 */
export function findResults(bills: Bill[], { from, until, hidesHelpers, ...credited }: ResultScope) {
  const [cash, card, goods, consume, services, hours, visits]: Result[][] = [[], [], [], [], [], [], []]
  const isInPeriod = (time: EpochMs) => time >= from && time < until

  for (const bill of bills) {
    if (!bill.settledTime || bill.status !== 'NORMAL') continue
    const isCounted = (shares: StaffShare[]) =>
      isCredited(shares, credited) && (!hidesHelpers || shares.some(({ userShopId }) => userShopId === bill.shopId))

    for (const line of bill.purchaseList) {
      const isGoods = articleIds.has(line.item[0]!.id)
      for (const { billPaymentList, billUserList, lastUpdateTs: at, isRepayment } of line.billExtList) {
        if (!isInPeriod(at) || !isCounted(billUserList)) continue
        const byCard = billPaymentList.filter(({ payType }) => payType === 'CARD')
        const common = { bill, line, at, isRepayment }
        const money = moneyIn(billPaymentList)
        if (money) cash!.push({ ...common, value: money, part: findCashPart(bill, isGoods) })
        if (money && isGoods) goods!.push({ ...common, value: money, part: 'cash' })
        if (!byCard.length) continue
        card!.push({ ...common, value: total(byCard), part: isGoods ? 'cardGoods' : 'cardService' })
        if (isGoods) goods!.push({ ...common, value: total(byCard), part: 'card' })
      }
    }

    const used = isInPeriod(bill.submitTime) ? bill.consumeList.filter(({ billUserList }) => isCounted(billUserList)) : []
    for (const line of used) {
      const common = { bill, line, at: bill.submitTime }
      consume!.push({ ...common, value: line.worth })
      services!.push({ ...common, value: 100 })
      hours!.push({ ...common, value: (minutesOf(line.item) / 60) * 100 })
    }
    if (used[0]) visits!.push({ bill, line: used[0], at: bill.submitTime, value: 100 })
  }
  return { cash: cash!, card: card!, goods: goods!, consume: consume!, services: services!, hours: hours!, visits: visits! }
}

/** Multiplies the results' values by `rate` and rounds them so that they add up to the rounded total. */
export function roundShares(results: Result[], rate: number, round: (value: number) => number): Result[] {
  let [sum, given] = [0, 0]
  return results.map(result => {
    sum += result.value * rate
    const value = round(sum) - given
    given += value
    return { ...result, value }
  })
}
