import type { AdviserFigures, AdviserSummary } from '@/phase-plans/records/phase-report'
import type { EpochMs, Id } from '@/core/wire'
import { addUp, moneyIn } from '../salon/figures'
import { addUpEmployeeTargets } from '../targets/set-targets'
import { formatDay, formatMonth, getDay, getMonth } from '../salon/periods'
import type { Bill } from '../salon/records'
import type { Salon } from '../salon/salon'
import { findCreditedBills, isCredited, type DayScope } from './day-lines'
import { findPhaseTarget } from './targets'

type Group = Pick<DayScope, 'shopId' | 'userIds'>

const countBuyers = (bills: Bill[], { from, until, userIds }: Omit<DayScope, 'beauticianIds'>) =>
  new Set(
    bills
      .filter(({ purchaseList }) =>
        purchaseList.some(({ billExtList }) =>
          billExtList.some(
            each =>
              each.lastUpdateTs >= from
              && each.lastUpdateTs < until
              && isCredited(each.billUserList, userIds)
              && moneyIn(each.billPaymentList) > 0,
          ),
        ),
      )
      .map(({ customerId }) => customerId),
  ).size

/**
 * Returns the sales and service figures of these employees in a period. `buyers` is the number of customers who paid for something, without
 * those who paid only with a member card.
 */
export function measureGroup(salon: Salon, scope: Omit<DayScope, 'beauticianIds'>) {
  const bills = findCreditedBills(salon, scope)
  return { ...addUp(bills, scope), buyers: countBuyers(bills, scope) }
}

/**
 * Returns the default for an adviser's monthly cash target in the phase plan, in fen. This is the sum of the cash targets that the adviser
 * and the group's beauticians (`userIds`) have as employees, for the month that contains `time`.
 */
export const calculateDefaultCashTarget = (salon: Salon, userIds: Id[], time: EpochMs) =>
  addUpEmployeeTargets(
    salon,
    userIds.flatMap(id => salon.staff.get(id) ?? []),
    time,
    'CASH',
  )

export function summariseAdviser(salon: Salon, group: Group, adviserId: Id, time: EpochMs): AdviserSummary {
  const today = measureGroup(salon, { ...group, ...getDay(time) })
  const month = measureGroup(salon, { ...group, ...getMonth(time) })

  /**
   * Returns the results of a day or month together with the adviser's targets for it. `period` is the day or month for which the targets
   * are stored. Targets that aren't set are 0, or `defaultCashTarget` for cash.
   */
  function compareWithTargets(period: string, { buyers, cash }: typeof today, defaultCashTarget?: number): AdviserFigures {
    const targetOf = (name: string, unset?: number) => findPhaseTarget(salon, { owner: 'adviser', id: adviserId, period, name }, unset)
    return {
      status: 'NORMAL',
      consumeTimesKpiTarget: targetOf('CONSUME_TIMES_KPI'),
      consumeTimesKpi: buyers,
      cashKpiTarget: targetOf('CASH_KPI', defaultCashTarget),
      cashKpi: cash,
    }
  }
  const toCountFields = ({ customerCount, customerTimes, customerHold }: typeof today) => ({
    viUserCustomerCountKpi: customerCount,
    viUserCustomerTimesKpi: customerTimes,
    viUserCustomerHoldKpi: customerHold,
  })

  return {
    todaySum: { viUserCustomerCashKpi: today.cash, viUserCustomerServiceKpi: today.consume, ...toCountFields(today) },
    monthSum: { viUserCashKpi: month.cash, viUserServiceKpi: month.consume, ...toCountFields(month) },
    dayKpiTarget: compareWithTargets(formatDay(time), today),
    monthKpiTarget: compareWithTargets(formatMonth(time), month, calculateDefaultCashTarget(salon, group.userIds, time)),
  }
}
