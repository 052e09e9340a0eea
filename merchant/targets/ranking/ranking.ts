import type { KpiCode, RankedEmployee } from '@/core/records/kpi'
import type { Id } from '@/core/wire'
import { findCreditedStaff } from '../../salon/bill-lines'
import { isBillOfPeriod } from '../../salon/figures'
import type { Period } from '../../salon/periods'
import type { Bill } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { wasEmployedAfter } from '../../salon/staff'
import { isSelected } from '../../scope'
import { workOf } from '../counted-work'
import { measureKpis } from '../measure'

export interface RankingScope extends Period {
  kpiType: KpiCode
  /** An empty list of shops, departments or positions selects all. */
  shopIds: string[]
  departmentNos: string[]
  positionNos: string[]
}

/**
 * Returns the employees by what they have reached in their own shop, the best first. Employees with several positions have an entry for
 * each. Those without a result are left out.
 */
export function rankEmployees(salon: Salon, { from, until, kpiType, ...scope }: RankingScope): RankedEmployee[] {
  const billsOf = new Map<Id, Bill[]>()
  for (const bill of salon.bills.values()) {
    if (!isBillOfPeriod(bill, { from, until })) continue
    for (const userId of findCreditedStaff(bill).keys()) {
      const bills = billsOf.get(userId)
      if (bills) bills.push(bill)
      else billsOf.set(userId, [bill])
    }
  }

  return salon.staff
    .where(staff => wasEmployedAfter(staff, from) && isSelected(scope.shopIds, staff.shopId))
    .flatMap(staff => {
      const { id: userId, shopId, levels } = staff
      const ranked = levels.filter(
        level => isSelected(scope.departmentNos, level.departmentNo) && isSelected(scope.positionNos, level.positionNo),
      )
      if (!ranked.length || !billsOf.has(userId)) return []
      return ranked.map(({ no: levelNo, positionNo, departmentNo }) => {
        const results = measureKpis(billsOf.get(userId)!, { from, until, shopId, ...workOf({ staff, positionNo }) })
        return { userId, shopId, levelNo, positionNo, departmentNo, value: results[kpiType] }
      })
    })
    .filter(({ value }) => value !== 0)
    .sort((one, other) => other.value - one.value)
    .map(({ value, ...employee }) => ({ ...employee, kpiCount: String(value) }))
}
