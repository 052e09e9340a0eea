import type { AdviserFigures, AdviserSummary } from '@/core/records/phase-report'
import type { EpochMs, Id } from '@/core/wire'
import { addUp, moneyIn } from '../salon/figures'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findBills, isCredited, type DayScope } from './day-lines'
import { dayOf, dayText, monthOf, monthText } from './periods'
import { findTarget } from './targets'

type Group = Pick<DayScope, 'shopId' | 'userIds'>

/** Counts the customers who have paid for something that these employees have sold. */
const countBuyers = (bills: Bill[], { from, until, userIds }: Omit<DayScope, 'beauticianIds'>) =>
  new Set(bills.filter(({ purchaseList }) => purchaseList.some(({ billExtList }) => billExtList.some(each =>
    each.lastUpdateTs >= from && each.lastUpdateTs < until && isCredited(each.billUserList, userIds) && moneyIn(each.billPaymentList) > 0)))
    .map(({ customerId }) => customerId)).size

/** The results of a group in a period. */
export function measureGroup(salon: Salon, scope: Omit<DayScope, 'beauticianIds'>) {
  const bills = findBills(salon, scope)
  return { ...addUp(bills, scope), buyers: countBuyers(bills, scope) }
}

/** An adviser's targets, and the results of the group, for a day and its month. */
export function summarizeAdviser(salon: Salon, group: Group, adviserId: Id, time: EpochMs): AdviserSummary {
  const [today, month] = [dayOf(time), monthOf(time)].map(period => measureGroup(salon, { ...group, ...period }))

  function compare(period: string, { buyers, cash }: typeof today): AdviserFigures {
    const targetOf = (name: string) => findTarget(salon, { owner: 'adviser', id: adviserId, period, name })
    return {
      status: 'NORMAL',
      consumeTimesKpiTarget: targetOf('CONSUME_TIMES_KPI'), consumeTimesKpi: buyers,
      cashKpiTarget: targetOf('CASH_KPI'), cashKpi: cash,
    }
  }
  const countsOf = ({ customerCount, customerTimes, customerHold }: typeof today) =>
    ({ viUserCustomerCountKpi: customerCount, viUserCustomerTimesKpi: customerTimes, viUserCustomerHoldKpi: customerHold })

  return {
    todaySum: { viUserCustomerCashKpi: today.cash, viUserCustomerServiceKpi: today.consume, ...countsOf(today) },
    monthSum: { viUserCashKpi: month.cash, viUserServiceKpi: month.consume, ...countsOf(month) },
    dayKpiTarget: compare(dayText(time), today),
    monthKpiTarget: compare(monthText(time), month),
  }
}
