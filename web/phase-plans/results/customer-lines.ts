import type { CustomerResult } from '../records/phase-plan'
import type { StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import type { IconName } from '@/kit/icon/glyphs'
import type { CreditedStaff, LineBlock, LineColumn, LineRow } from '@/salon/bill/lines'
import { getAmountWidth } from '@/core/format/amounts'

const purchases = ['PURCHASE', 'CARD_PURCHASE', 'CARD_RECHARGE']

/** A row in the table of a customer's purchases or used services. `num` is "不限" if the number is unlimited. */
type ResultRow = Omit<LineRow, 'num'> & { num: number | string }

const column = (key: string, title: string, more: LineColumn): LineColumn => ({ key, title, slots: {}, ...more })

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

  const itemColumn = (title: string, icon: IconName) =>
    column('item', '内容', { minWidth: 110, headerSlotName: 'billHead', headsConfig: { title, icon } })
  const number = column('num', '数量', { align: 'center', width: 46 })
  const others = [column('billUser', '员工', { width: 104 }), column('billNo', '单号', { width: 148 })]
  const amount = column('amount', '金额', {
    align: 'right',
    width: getAmountWidth(
      bought.map(row => row.amount),
      80,
    ),
    type: 'amount',
  })
  const blocks = [
    { heads: [itemColumn('使用', 'qyr-weworkshiyong'), number, ...others], data: used },
    { heads: [itemColumn('购买', 'qyr-weworkgoumai'), number, amount, ...others], data: bought },
  ]
  return blocks.filter(({ data }) => data.length) as LineBlock[]
}
