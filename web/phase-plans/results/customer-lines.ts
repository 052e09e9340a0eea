import type { CustomerResult } from '../records/phase-plan'
import type { StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import {
  countColumn,
  createAmountColumn,
  createColumn,
  createItemColumn,
  staffColumn,
  type CreditedStaff,
  type LineBlock,
  type LineRow,
} from '@/salon/bill/lines'

const purchases = ['PURCHASE', 'CARD_PURCHASE', 'CARD_RECHARGE']

/** A row in the table of a customer's purchases or used services. `num` is "不限" if the number is unlimited. */
type ResultRow = Omit<LineRow, 'num'> & { num: number | string }

/** Returns a table of what a customer has used and one of what the customer has bought. Empty tables are left out. */
export function toResultTables(results: readonly CustomerResult[], staff: readonly StaffUser[]): LineBlock[] {
  const byId = new Map<Id | undefined, StaffUser>(staff.map(each => [each.id, each]))
  const toRow = ({ id, billNo, item, num, amount, userId }: CustomerResult): ResultRow => {
    const employee = byId.get(userId)
    const billUser: CreditedStaff[] = employee
      ? [{ userName: employee.name, userNo: employee.no, positionNo: employee.levels?.[0]?.positionNo } as CreditedStaff]
      : []
    return { id, billNo, item, num: num || '不限', amount, billUser }
  }
  const used = results.filter(({ extType }) => !purchases.includes(extType)).map(toRow)
  const bought = results.filter(({ extType }) => purchases.includes(extType)).map(toRow)

  const billColumns = [staffColumn, createColumn('billNo', '单号', { width: 148 })]
  const blocks = [
    { heads: [createItemColumn({ title: '使用', icon: 'hand-click' }), countColumn, ...billColumns], data: used },
    {
      heads: [createItemColumn({ title: '购买', icon: 'shopping-bag' }), countColumn, createAmountColumn(bought), ...billColumns],
      data: bought,
    },
  ]
  return blocks.filter(({ data }) => data.length) as LineBlock[]
}
