import type { KpiCode, RankedEmployee } from '@/core/records/kpi'
import type { EpochMs, Id } from '@/core/wire'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { isSelected } from '../scope'
import { measure } from '../targets/measure'

export interface RankingScope {
  /** Start of the period, which is included, and its end, which isn't. */
  from: EpochMs
  until: EpochMs
  kpiType: KpiCode
  /** Selected shops, departments and positions. An empty list selects all. */
  shopIds: string[]
  departmentNos: string[]
  positionNos: string[]
}

/** The employees who are credited with sales or services of a bill. */
const creditedIn = ({ purchaseList, consumeList }: Bill): Set<Id> => new Set(
  [...purchaseList.flatMap(({ billExtList }) => billExtList), ...consumeList]
    .flatMap(({ billUserList }) => billUserList.map(({ userId }) => userId)))

/** Ranks the employees who have results, best first. */
export function rankEmployees(salon: Salon, { from, until, kpiType, ...scope }: RankingScope): RankedEmployee[] {
  const isInPeriod = (time: EpochMs) => time >= from && time < until
  const billsOf = new Map<Id, Bill[]>()
  for (const bill of salon.bills.values()) {
    // Repayments of debts count on the day of the repayment.
    const isCounted = isInPeriod(bill.submitTime) || bill.purchaseList.some(line => line.billExtList.some(each => isInPeriod(each.lastUpdateTs)))
    if (!isCounted) continue
    for (const userId of creditedIn(bill)) {
      const bills = billsOf.get(userId)
      if (bills) bills.push(bill)
      else billsOf.set(userId, [bill])
    }
  }

  return salon.staff.where(({ shopId, status }) => status === 'NORMAL' && isSelected(scope.shopIds, shopId))
    .flatMap(({ id: userId, shopId, levels }) => {
      const ranked = levels.filter(level =>
        isSelected(scope.departmentNos, level.departmentNo) && isSelected(scope.positionNos, level.positionNo))
      if (!ranked.length || !billsOf.has(userId)) return []
      const value = measure(billsOf.get(userId)!, { from, until, userIds: [userId] })[kpiType]
      return ranked.map(({ no: levelNo, positionNo, departmentNo }) => ({ userId, shopId, levelNo, positionNo, departmentNo, value }))
    })
    .filter(({ value }) => value > 0)
    .sort((one, other) => other.value - one.value)
    .map(({ value, ...employee }) => ({ ...employee, kpiCount: String(value) }))
}
