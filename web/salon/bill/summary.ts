import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { Bill, BillKpiRow } from '@/core/records/bill'
import type { SignedInUser } from '@/core/records/staff'
import type { BillNames } from './names'

export interface SummaryRow extends BillKpiRow {
  name: string
  isDepartment?: true
  shopName?: string
}

/**
 * Returns a function that checks whether the user may see a row. Advisers see the rows of themselves and their group, beauticians only
 * their own, and all others see every row.
 */
function createVisibilityCheck({ id, managerRole, shopId, groupUserNos = [] }: SignedInUser) {
  return ({ userId, userNo = '', userShopId = shopId }: BillKpiRow) => {
    if (!servesCustomers(managerRole)) return true
    // Staff numbers are unique only within a shop.
    const isOfGroup = isAdviser(managerRole) && groupUserNos.includes(userNo) && userShopId === shopId
    return userId === id || isOfGroup
  }
}

/** Returns a row with a bill's figures for each department, followed by the rows of the department's employees whom the user may see. */
export function getSalesSummary(bill: Bill, names: BillNames, user: SignedInUser): SummaryRow[] {
  // The rows of each department. JavaScript sorts integer keys, so departments are in the order of their numbers.
  const groups: Record<string, SummaryRow[]> = {}
  const nameOf = ({ departmentNo, departmentName }: BillKpiRow) => names.departments[departmentNo ?? ''] || departmentName || '--'

  for (const row of bill.billDepartmentKpiList ?? []) {
    groups[row.departmentNo ?? ''] = [{ ...row, name: nameOf(row), isDepartment: true }]
  }
  for (const row of bill.billUserKpiList ?? []) {
    const { departmentNo } = row
    const group = (groups[departmentNo ?? ''] ??= [{ departmentNo, name: nameOf({ departmentNo }), isDepartment: true }])
    const name = `${row.userNo} ${row.userName}`
    group.push({ ...row, name, shopName: names.otherShopOf(row, bill) })
  }
  const isVisible = createVisibilityCheck(user)
  return Object.values(groups)
    .flat()
    .filter(row => row.isDepartment || isVisible(row))
}
