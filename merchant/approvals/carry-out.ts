import type { EpochMs, Id } from '@/core/wire'
import type { Backend } from '../backend'
import { found } from '../replies'
import { updateCustomerTotal } from '../customers/customer-totals'
import { findOpenDebt } from '../customers/histories/debts'
import { returnUse } from '../salon/open-bills'
import { clearedVisitFields } from '../service-logs/visits'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import type { Approval } from './approvals'

/**
 * Cancels a bill. Only for bills without purchases, because the customer would keep the purchased assets. The bill's booking becomes open
 * again, or missed if its time has passed.
 */
function cancelBill(salon: Salon, bill: Bill) {
  for (const payment of bill.billPaymentList) payment.status = 'CANCEL'
  Object.assign(bill, { status: 'CANCEL', cancelTime: Date.now() })
  for (const use of bill.consumeList) returnUse(salon, use)
  for (const booking of salon.reservations.where(({ billId }) => billId === bill.id)) {
    Object.assign(booking, { status: booking.endTime > Date.now() ? 'NORMAL' : 'EXPIRED', billId: undefined })
  }
  for (const log of salon.logs.where(({ billId }) => billId === bill.id)) Object.assign(log, clearedVisitFields(log))

  const customer = found(salon.customers.get(bill.customerId))
  updateCustomerTotal(salon, customer)
  if (customer.lastServiceBillId !== bill.id) return
  const [visit] = salon.bills
    .where(({ customerId, status, consumeList }) => customerId === customer.id && status === 'NORMAL' && consumeList.length > 0)
    .sort((one, other) => other.submitTime - one.submitTime)
  Object.assign(customer, { lastServiceTime: visit?.submitTime, lastServiceBillId: visit?.id })
}

/** Writes off the whole debt of a course and records this in the bill with the debt. Returns `false` if there is no debt. */
export function clearDebt(salon: Salon, courseId: Id, at: EpochMs) {
  const course = found(salon.propertys.get(courseId))
  if (!course.debt) return false
  const { bill, line } = found(findOpenDebt(salon, course))
  const payment = { payType: 'DEBT_CLEAR', payTypeName: '抹欠款', amount: course.debt }
  bill.billPaymentList.push(payment)
  line.billExtList.push({ ...line.billExtList[0]!, debtState: 'CLEAR', billPaymentList: [payment], lastUpdateTs: at })
  course.debt = 0
  return true
}

/**
 * Carries out an approved operation: cancels the bill, writes off the debt, or signs the device in. Returns an error message if this
 * isn't possible any more, otherwise `undefined`. Does nothing for exchanges and refunds, which the cashier's software, the payment
 * provider and the mall carry out.
 */
export function carryOutApproval({ accounts, codes }: Backend, salon: Salon, { code, userId, params, uuid }: Approval): string | undefined {
  if (code === 'QT101') codes.signIn(uuid!, accounts.find(salon.staff.get(userId)!.mobile))
  if (code === 'LS101') {
    const bill = found(salon.bills.get(params!.id!))
    if (bill.status === 'CANCEL') return '该水单已撤销'
    cancelBill(salon, bill)
  }
  if (code === 'SY117' && !clearDebt(salon, params!.id!, Date.now())) return '该欠款已结清'
}
