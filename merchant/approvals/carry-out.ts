import type { EpochMs, Id } from '@/core/wire'
import type { Backend } from '../backend'
import { found } from '../replies'
import { updateCustomerTotal } from '../customers/customer-totals'
import { findOpenDebt } from '../customers/histories/debts'
import { returnUse } from '../salon/open-bills'
import { withoutVisit } from '../service-logs/visits'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import type { Approval } from './approvals'

/**
 * Cancels a bill without purchases, and gives its used units back to the customer's courses. The visit's booking is open again or, if its time
 * has passed, missed. Its service log stays without a visit, so that the author can link it to another bill.
 */
function cancelBill(salon: Salon, bill: Bill) {
  for (const payment of bill.billPaymentList) payment.status = 'CANCEL'
  Object.assign(bill, { status: 'CANCEL', cancelTime: Date.now() })
  for (const use of bill.consumeList) returnUse(salon, use)
  for (const booking of salon.reservations.where(({ billId }) => billId === bill.id)) {
    Object.assign(booking, { status: booking.endTime > Date.now() ? 'NORMAL' : 'EXPIRED', billId: undefined })
  }
  for (const log of salon.logs.where(({ billId }) => billId === bill.id)) Object.assign(log, withoutVisit(log))

  const customer = found(salon.customers.get(bill.customerId))
  updateCustomerTotal(salon, customer)
  if (customer.lastServiceBillId !== bill.id) return
  const [visit] = salon.bills
    .where(({ customerId, status, consumeList }) => customerId === customer.id && status === 'NORMAL' && consumeList.length > 0)
    .sort((one, other) => other.submitTime - one.submitTime)
  Object.assign(customer, { lastServiceTime: visit?.submitTime, lastServiceBillId: visit?.id })
}

/** Writes off the debt of a course. Returns whether there was a debt. */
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
 * Carries out an approved operation. Returns a message if this isn't possible any more. Exchanges and refunds are left to the
 * cashier's software, the payment provider and the mall.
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
