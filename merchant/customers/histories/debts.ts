import type { DebtRecord, RepaymentRecord } from '@/core/records/history'
import type { Id } from '@/core/wire'
import { total } from '../../salon/payments'
import type { Bill, CustomerProperty, PurchaseLine } from '../../salon/records'
import type { Salon } from '../../salon/salon'
import { billsOf } from './bills'

/** A debt's id is the id of its bill times this number, plus the index of the bill line. */
const linesOfBill = 100

const typesOfPayment: Record<string, string> = { DEBT_CLEAR: 'CLEAR_DEBT', DEBT_TRANSFER: 'TRANSFER' }

/** Returns the debt that was left when a bill line was paid, with `sumDebt` 0 if there was none, and its repayments. */
function readLine({ id: billId, no, purchaseList }: Bill, line: PurchaseLine) {
  const [first, ...later] = line.billExtList
  const sumDebt = total((first?.billPaymentList ?? []).filter(({ payType }) => payType === 'DEBT'))
  let remainingDebt = sumDebt
  const repayments: RepaymentRecord[] = later.map(({ billPaymentList, lastUpdateTs }) => {
    const amount = total(billPaymentList)
    remainingDebt -= amount
    return {
      type: typesOfPayment[billPaymentList[0]!.payType] ?? 'REPAYMENT',
      amount,
      remainingDebt,
      status: 'NORMAL',
      createTs: lastUpdateTs,
    }
  })
  const debt = {
    id: billId * linesOfBill + purchaseList.indexOf(line),
    billId,
    detail: { target: line.item },
    type: line.swapType ?? 'PURCHASE',
    transferType: no.startsWith('Z') ? 'TRANSFER_IN' : undefined,
    sumDebt,
    remainingDebt,
    createTs: first?.lastUpdateTs,
  }
  return { debt, repayments }
}

const readBill = (bill: Bill) => (bill.status === 'NORMAL' ? bill.purchaseList.map(line => readLine(bill, line)) : [])

/**
 * Returns the bill and the line with the open debt of a course. If the debt was transferred to another shop, this is a bill of that shop.
 */
export const findOpenDebt = (salon: Salon, { customerId, property }: CustomerProperty) =>
  billsOf(salon, customerId)
    .flatMap(bill => bill.purchaseList.map(line => ({ bill, line })))
    .find(({ bill, line }) => line.item === property && readLine(bill, line).debt.remainingDebt > 0)

/** Returns a customer's debts, latest first. Paid debts are included, with `remainingDebt` 0. */
export const debtsOf = (salon: Salon, customerId: Id): DebtRecord[] =>
  billsOf(salon, customerId)
    .flatMap(readBill)
    .map(({ debt }) => debt)
    .filter(({ sumDebt }) => sumDebt)
    .reverse()

/** Returns the repayments of a debt, latest first, or `undefined` if the customer has no such debt. */
export function repaymentsOf(salon: Salon, customerId: Id, debtId: Id): RepaymentRecord[] | undefined {
  const bill = salon.bills.get(Math.floor(debtId / linesOfBill))
  if (bill?.customerId !== customerId) return undefined
  return readBill(bill)
    .find(({ debt }) => debt.id === debtId && debt.sumDebt)
    ?.repayments.reverse()
}
