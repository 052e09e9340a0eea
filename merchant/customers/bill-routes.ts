import type { getBillDetail } from '@/core/calls/bills'
import type { Bill as BillReply, BillKpiRow } from '@/core/records/bill'
import type { Id } from '@/core/wire'
import type { Routes } from '../api'
import { ok, Refusal } from '../replies'
import { findCreditedStaff } from '../salon/bill-lines'
import { addUp, inHundredths } from '../salon/figures'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'

const billKpi = (bill: Bill, userIds: Id[]): BillKpiRow => inHundredths(addUp([bill], { from: 0, until: Infinity, userIds }))

function toBillReply(salon: Salon, bill: Bill): BillReply {
  const card = salon.cards.get(bill.cardId!)
  const staff = bill.settledTime
    ? [...findCreditedStaff(bill).values()].map(share => ({ ...share, departmentNo: salon.staff.get(share.userId)!.departmentNo }))
    : []
  const departmentNos = [...new Set(staff.map(each => each.departmentNo))]
  const staffOfDepartment = (no?: string) => staff.filter(each => each.departmentNo === no).map(each => each.userId)
  return {
    ...bill,
    customer: salon.customers.get(bill.customerId),
    customerCard: card && { ...card, cardTypeName: card.cardType.name },
    billUserKpiList: staff.map(each => ({ ...each, ...billKpi(bill, [each.userId]) })),
    billDepartmentKpiList: departmentNos.map(departmentNo => ({
      departmentNo,
      departmentName: salon.departments.find(each => each.no === departmentNo)?.name,
      ...billKpi(bill, staffOfDepartment(departmentNo)),
    })),
  }
}

export const billRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getBillDetail>('GET /cashier/{merchantId}/bill/:id', ({ salon, me, id, query, customer }) => {
    const billId = query.type === 'RESERVATION' ? salon.reservations.get(id)?.billId : id
    const bill = salon.bills.get(billId!)
    if (!bill) throw new Refusal('BILL_NO_EXISTS', '该单据不存在')
    // Employees may read the bills of their own work, even if the customer has been assigned to others since.
    if (!findCreditedStaff(bill).has(me.id)) customer(bill.customerId)
    return ok(toBillReply(salon, bill))
  })
}
