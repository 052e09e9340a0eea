import type { BillExtension, BillPayment } from '@/core/records/bill'
import type { Fen } from '@/core/wire'

/** Returns the total amount of the payments that pass `test`, or `NaN` if one of them has no amount. */
const sumPayments = (payments: readonly BillPayment[], test: (payment: BillPayment) => boolean = () => true): Fen =>
  payments.filter(test).reduce((total, { amount = NaN }) => total + amount, 0)

/** Returns a function that checks whether a payment is of this kind, such as "DEBT". */
const isOfKind =
  (kind: string) =>
  ({ payType }: BillPayment) =>
    payType === kind

/** Whether a payment is a write-off that hasn't been cancelled. */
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
 * Returns a bill line's original `debt` and the `rest` that is still owed, both in fen, and whether any of the debt has been repaid,
 * transferred or written off (`hasHistory`). Cancelled payments count like others, except for cancelled write-offs. Without records, `debt` and `rest` are 0.
 * Either is `NaN` if it can't be calculated, because a payment has no amount.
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

/**
 * Returns those `records` of a debt that are repayments, transfers to another shop or write-offs, each with the total `amount` that was
 * paid. It is `NaN` if a payment has no amount.
 */
export const getRepaymentSteps = (records: readonly BillExtension[]) =>
  records
    .filter(({ isRepayment, debtState = '' }) => isRepayment === 'Y' || ['TRANSFER_OUT', 'CLEAR'].includes(debtState))
    .map(record => ({ ...record, amount: sumPayments(record.billPaymentList) }))
