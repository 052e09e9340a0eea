import { isAdviser, servesCustomers } from '@/core/metadata/roles'
import type { Bill, BillKpiRow } from '@/core/records/bill'
import type { SignedInUser } from '@/core/records/staff'
import type { BillNames } from './names'

/** What a department, or a member of its staff, has brought on a bill. */
export interface SummaryRow extends BillKpiRow {
  name: string
  isDepartment?: true
  /** Of staff who came from another shop. */
  shopName?: string
}

/** An adviser sees what she and her group did, a beautician what she did, everyone else all. */
function isSeenBy({ id, managerRole, shopId, groupUserNos = [] }: SignedInUser) {
  return ({ userId, userNo = '', userShopId = shopId }: BillKpiRow) => {
    if (!servesCustomers(managerRole)) return true
    // Other shops have staff of the same numbers.
    const isOfGroup = isAdviser(managerRole) && groupUserNos.includes(userNo) && userShopId === shopId
    return userId === id || isOfGroup
  }
}

/** A bill's figures by department, each followed by those of its staff whom the signed-in person may see. */
export function summaryOf(bill: Bill, names: BillNames, user: SignedInUser): SummaryRow[] {
  // Departments with whole numbers come first, in rising order: that is how records keep their fields.
  const groups: Record<string, SummaryRow[]> = {}
  const nameOf = ({ departmentNo, departmentName }: BillKpiRow) =>
    names.departments[departmentNo ?? ''] || departmentName || '--'

  for (const row of bill.billDepartmentKpiList ?? []) {
    groups[row.departmentNo ?? ''] = [{ ...row, name: nameOf(row), isDepartment: true }]
  }
  for (const row of (bill.billUserKpiList ?? [])) {
    const { departmentNo } = row
    const group = (groups[departmentNo ?? ''] ??= [{ departmentNo, name: nameOf({ departmentNo }), isDepartment: true }])
    const name = `${row.userNo} ${row.userName}`
    group.push({ ...row, name, shopName: names.otherShopOf(row, bill) })
  }
  const isSeen = isSeenBy(user)
  return Object.values(groups).flat().filter(row => row.isDepartment || isSeen(row))
}
