import type { BillExtension, BillPayment } from '@/core/records/bill'
import type { Fen } from '@/core/wire'

const sumPayments = (payments: readonly BillPayment[], test: (payment: BillPayment) => boolean = () => true): Fen =>
  payments.filter(test).reduce((total, { amount = NaN }) => total + amount, 0)

const isOfKind =
  (kind: string) =>
  ({ payType }: BillPayment) =>
    payType === kind

const isWriteOff = ({ payType, status }: BillPayment) => payType === 'DEBT_CLEAR' && status !== 'CANCEL'

/**
 * Returns how much of a bill the customer still owes, or `NaN` if one of the payments has no amount. Cancelled payments count like others,
 * except for cancelled write-offs.
 */
export const getBillDebt = (payments: readonly BillPayment[]): Fen =>
  sumPayments(payments, isOfKind('DEBT'))
  - sumPayments(payments, payment => payment.isRepayment === 'Y')
  - sumPayments(payments, isOfKind('DEBT_TRANSFER'))
  - sumPayments(payments, isWriteOff)

/**
 * Returns a bill line's original `debt` and the `rest` that is still owed, and whether any of the debt has been repaid, transferred or
 * written off (`hasHistory`). Cancelled payments count like others, except for cancelled write-offs. `NaN` means that a payment has no
 * amount.
 */
export function getLineDebt(records: readonly BillExtension[] = []) {
  /** Returns the payments with which the debt was repaid later ("Y"), or those that were made with the bill itself ("N"). */
  const paymentsOf = (isRepayment: 'Y' | 'N') =>
    records.filter(record => record.isRepayment === isRepayment).flatMap(record => record.billPaymentList)
  const first = paymentsOf('N')
  const debt = sumPayments(first, isOfKind('DEBT'))
  const transferred = sumPayments(first, isOfKind('DEBT_TRANSFER'))
  const cleared = sumPayments(first, isWriteOff)
  const repaid = sumPayments(paymentsOf('Y'))
  return {
    debt,
    rest: Math.max(0, debt - transferred - cleared - repaid),
    hasHistory: repaid !== 0 || transferred !== 0 || cleared !== 0,
  }
}

export const getRepaymentSteps = (records: readonly BillExtension[]) =>
  records
    .filter(({ isRepayment, debtState = '' }) => isRepayment === 'Y' || ['TRANSFER_OUT', 'CLEAR'].includes(debtState))
    .map(record => ({ ...record, amount: sumPayments(record.billPaymentList) }))
