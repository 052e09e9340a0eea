/*
 * Fills the demo salon with advisers' targets and with sales planned for single bookings. Targets
 * are derived from what the adviser's group achieved in the month before, raised by a random rate.
 * Planned sales come from the visit's own bill or, failing that, from what is due for the customer
 * that month. They are added to the plan that the booking already has, and saved together with a
 * matching sales target.
 */
import type { DayItem } from '@/phase-plans/records/phase-report'
import type { DemoStep } from '../demo/step'
import { goods, services } from '../config/catalogue'
import { formatDay, formatMonth, getMonth } from '../salon/periods'
import { midnight } from '../salon/time'
import { calculateCustomerTargets, createHistoryFinder } from '../targets/customer-targets'
import { measureGroup } from './adviser-figures'
import { addUpAmounts, findDayPlan, saveDayPlan } from './day-plans'
import { storePhaseTarget } from './targets'

const reasons = [
  '先聊上次做完的感受，再介绍疗程',
  '对价格有顾虑，讲清楚单次划算多少',
  '上次问过，这次做完当场讲效果',
  '老顾客，备一份小礼物',
]

/**
 * In fen, like the cash amounts that it rounds.
 */
const thousandYuan = 100_000

/**
 * Sets the advisers' targets for this month, last month, today and yesterday. Sets no monthly cash target, because it is calculated from
 * the targets of the adviser's group.
 */
export const addAdviserTargets: DemoStep = (salon, random, now) => {
  for (const adviser of salon.staff.where(each => !!each.groupUserNos)) {
    const { id, shopId, groupNo } = adviser
    const userIds = salon.staff.where(each => each.shopId === shopId && each.groupNo === groupNo).map(each => each.id)
    // The month before the target month is the base: last month for this month's targets, and the
    // month before that for last month's.
    for (const ago of [1, 0]) {
      const { cash, buyers } = measureGroup(salon, { shopId: shopId!, userIds, ...getMonth(now, -ago - 1) })
      const rate = random.between(100, 125) / 100
      const [month, today] = [formatMonth(getMonth(now, -ago).from), formatDay(midnight(now, -ago))]
      const set = (period: string, name: string, target: number) => storePhaseTarget(salon, { owner: 'adviser', id, period, name }, target)
      set(month, 'CONSUME_TIMES_KPI', Math.max(1, Math.round(buyers * rate)))
      // A day gets a twentieth of the month's figure. With 50 buyers and a rate of 1.1, the
      // month's target is 55 and the day's is 2.75, rounded to 3. The minimum of 1 avoids a target
      // of zero for a group without buyers.
      set(today, 'CONSUME_TIMES_KPI', Math.max(1, Math.round((buyers * rate) / 20)))
      // Rounded to whole thousands of yuan, with one thousand as the minimum: 5,000,000 fen at a
      // rate of 1.2 gives 300,000 fen a day.
      set(today, 'CASH_KPI', Math.max(1, Math.round((cash * rate) / 20 / thousandYuan)) * thousandYuan)
    }
  }
}

/**
 * Adds sales to the plans of most bookings from a week ago until three days from now: items that were sold at the visit, or that are
 * planned for the customer this month.
 */
export const addDayPlans: DemoStep = (salon, random, now) => {
  const [from, until] = [midnight(now, -7), midnight(now, 4)]
  const historyOf = createHistoryFinder(salon)
  const bookings = salon.reservations.where(
    ({ startTime, isOccupy, customerId, userId }) => startTime >= from && startTime < until && isOccupy === 'N' && !!customerId && !!userId,
  )
  for (const booking of bookings) {
    random.restart(booking.id)
    const customer = salon.customers.get(booking.customerId!)!
    const month = getMonth(booking.startTime)
    // An item that was done on another day is no longer open for this visit. One done on the day
    // of the booking stays, as it was still to be sold then.
    const isDue = (doneAt?: number) => !doneAt || midnight(doneAt) === midnight(booking.startTime)
    // Some of the sales on the visit's bill are planned, so that past plans have results.
    const sold = (salon.bills.get(booking.billId!)?.purchaseList ?? [])
      .filter(({ amount }) => amount && random.chance(0.6))
      .map(({ item, num, amount }): DayItem => ({ item: [{ name: item[0]!.name }], num, amount: Math.round(amount / num) }))
    const due = calculateCustomerTargets(salon, customer, [month.from, month.until], historyOf(customer.id))
      .flatMap(({ ext }) => ext ?? [])
      .filter(({ detailState, createTs }) => detailState !== 'SURPRISE' && isDue(createTs))
      .flatMap(({ itemName, num = 1, amount = 0 }): DayItem[] => {
        // Only items whose name is in the catalogue can be planned, because the plan needs their
        // `no`. The total is divided by `num`, since planned items carry the price of one unit.
        const offer = [...services, ...goods].find(({ name }) => name === itemName)
        return offer
          ? [{ item: [{ no: offer.no, name: offer.name }], num: num || 1, amount: Math.round(amount / (num || 1)), mixedItemNo: offer.no }]
          : []
      })
    // What was really sold takes precedence; otherwise a single due item is enough.
    const items = sold.length ? sold : due.slice(0, 1)
    if (!items.length || !random.chance(0.7)) continue
    const plan = findDayPlan(salon, booking)
    const nameOf = ({ item }: DayItem) => item[0]!.name
    const isPlanned = (added: DayItem) => plan.items.some(planned => nameOf(planned) === nameOf(added))
    // The plan can already contain services for which the customer has no course, so items with
    // the same name aren't added twice.
    const planned = [...plan.items, ...items.filter(item => !isPlanned(item))]
    // The sales target has to be saved along with the items, or it would still be the total of the
    // old ones. Services and their target aren't passed, so they keep following the booking.
    saveDayPlan(salon, booking, {
      items: planned,
      purchaseKpi: addUpAmounts(planned),
      remark: random.pick(reasons),
      helper: salon.staff.where(({ shopId, no }) => shopId === customer.shopId && no === customer.distributionUserNo)[0]?.name ?? '',
    })
  }
}
