import type { EpochMs, Fen } from '@/core/wire'
import { createPurchaseLine, createStaffShare } from '../salon/bill-lines'
import type { BillPayment, DebtRecord } from '../salon/records'
import type { Salon } from '../salon/salon'
import { firstOf } from '../salon/table'
import { day } from '../salon/time'
import type { createBillWriter } from './bills'
import { createPayments, roundDown } from './payments'
import type { Random } from './random'
import type { Debt, SimulatedCustomer } from './simulated-customer'

/** Returns two functions for simulated debts: `settle` pays or transfers a debt in a random way, `repay` pays an amount of it. */
export function createDebts({ shops, staff }: Salon, book: ReturnType<typeof createBillWriter>, random: Random) {
  const { takeMoney } = createPayments(random)

  function addPayment({ course, sold, bill }: Debt, payment: BillPayment, at: EpochMs, facts: Partial<DebtRecord>) {
    course.debt -= payment.amount
    bill.billPaymentList.push(payment)
    const { billUserList, lastUpdateUser } = sold.billExtList[0]!
    sold.billExtList.push({
      isRepayment: 'N',
      billPaymentList: [payment],
      billUserList,
      lastUpdateUser,
      lastUpdateTs: at,
      ...facts,
    })
  }

  function repayDebt(debt: Debt, amount: Fen, at: EpochMs) {
    const lateEntry = random.chance(0.2) && { isFill: 'Y' as const, consumeTime: at - day }
    addPayment(debt, { ...takeMoney(amount), isRepayment: 'Y', ...lateEntry }, at, { isRepayment: 'Y' })
  }

  /**
   * Transfers a debt to a random other shop or to head office. Returns the debt in the other shop's new bill, or `undefined` if head office
   * has taken it over.
   */
  function transferDebt(simulated: SimulatedCustomer, debt: Debt, at: EpochMs): Debt | undefined {
    const { course, sold } = debt
    const amount = course.debt
    const target = random.pick([undefined, ...shops.filter(shop => shop.id !== debt.bill.shopId)])
    const payment = { payType: 'DEBT_TRANSFER', payTypeName: '欠款转移', amount }
    addPayment(debt, payment, at, { debtState: 'TRANSFER_OUT', targetShopId: target?.id ?? null })
    if (!target) return

    const adviser = firstOf(staff.where(each => each.shopId === target.id && !!each.groupUserNos))
    const owed = { payType: 'DEBT', payTypeName: '欠款', amount }
    const bill = book.open(simulated, 'CONSUME', at, target.id)
    bill.no = `Z${bill.no}`
    const transferred = createPurchaseLine(sold.item, [owed], { seller: createStaffShare(adviser, 'FIRST'), at })
    book.addSale(bill, transferred)
    bill.settledTime = at
    course.debt = amount
    return { course, sold: transferred, bill }
  }

  /** Settles a debt at a visit in a random way. Returns the remaining debt, which is a new one after a transfer to another shop. */
  function settleDebt(simulated: SimulatedCustomer, debt: Debt, at: EpochMs): Debt | undefined {
    const rest = debt.course.debt
    const half = roundDown(rest / 2)
    if (half && random.chance(0.3)) {
      repayDebt(debt, half, at)
      return debt
    }
    if (random.chance(0.15)) return transferDebt(simulated, debt, at)
    if (random.chance(0.15)) {
      addPayment(debt, { payType: 'DEBT_CLEAR', payTypeName: '抹欠款', amount: rest }, at, { debtState: 'CLEAR' })
    } else {
      repayDebt(debt, rest, at)
    }
  }

  return { settle: settleDebt, repay: repayDebt }
}
