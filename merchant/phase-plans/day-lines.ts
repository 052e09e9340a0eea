import type { DayItem, DayLine } from '@/phase-plans/records/phase-report'
import type { EpochMs, Id } from '@/core/wire'
import { addUp, moneyIn } from '../salon/figures'
import { total } from '../salon/payments'
import type { Period } from '../salon/periods'
import type { Bill, Booking, StaffShare } from '../salon/records'
import type { Salon } from '../salon/salon'
import { createStaffFinder } from '../salon/staff'
import { clock, monthAndDay } from '../salon/time'
import { findDayPlan, type DayPlan } from './day-plans'
import { isRefund, markCompleteItems } from './plan-completion'

export interface DayScope extends Period {
  shopId: Id
  /** Employees whose sales and services count: an adviser and the beauticians of the group. */
  userIds: Id[]
  /** Beauticians whose bookings are listed. */
  beauticianIds: Id[]
}

const statusNames: Record<Booking['status'], string> = {
  NORMAL: '未到店',
  BILL: '已开单',
  SETTLED: '已结算',
  EXPIRED: '已过期',
  CONSULT: '已咨询',
  CANCEL: '已取消',
}

export const isCredited = (shares: StaffShare[], userIds: Id[]) => shares.some(({ userId }) => userIds.includes(userId))

/**
 * Returns the shop's settled bills with a service or payment in the period that is credited to one of these employees. The bills are
 * complete: they can also contain services and payments of other employees or periods.
 */
export function findCreditedBills({ bills }: Salon, { shopId, from, until, userIds }: Omit<DayScope, 'beauticianIds'>): Bill[] {
  const isInPeriod = (time: EpochMs) => time >= from && time < until
  return bills.where(
    ({ status, settledTime, submitTime, consumeList, purchaseList, ...bill }) =>
      bill.shopId === shopId
      && status === 'NORMAL'
      && !!settledTime
      && ((isInPeriod(submitTime) && consumeList.some(line => isCredited(line.billUserList, userIds)))
        || purchaseList.some(({ billExtList }) =>
          billExtList.some(each => isInPeriod(each.lastUpdateTs) && isCredited(each.billUserList, userIds)),
        )),
  )
}

/**
 * Returns the purchases that were paid for and the courses that were used in the period. `amount` is what was paid in the period with money
 * or a member card, or the value of the use, for all `num` pieces together. Refunds are included as purchases with a negative amount.
 */
function listSalesAndUses(bills: Bill[], { from, until }: DayScope): { sales: DayItem[]; uses: DayItem[] } {
  const isInPeriod = (time: EpochMs) => time >= from && time < until
  return {
    sales: bills.flatMap(({ type, purchaseList }) =>
      purchaseList.flatMap(({ item, num, billExtList }): DayItem[] => {
        const payments = billExtList.filter(each => isInPeriod(each.lastUpdateTs)).flatMap(each => each.billPaymentList)
        const cards = payments.filter(({ payType }) => payType === 'CARD')
        const amount = moneyIn(payments) + total(cards)
        return amount ? [{ item, num, amount, extType: type }] : []
      }),
    ),
    uses: bills
      .filter(({ submitTime }) => isInPeriod(submitTime))
      .flatMap(({ consumeList }) => consumeList.map(({ item, num, worth }) => ({ item, num, amount: worth }))),
  }
}

const isSameItem = (planned: DayItem, done: DayItem) =>
  done.item.some(({ no, name }) => planned.item.some(each => (no && each.no ? each.no === no : each.name === name)))

/** Compares the planned items with what was sold or used. `surprises` contains everything that wasn't planned, and all refunds. */
const compareWithPlan = (planned: DayItem[], done: DayItem[]) => ({
  planned: markCompleteItems(planned, done, isSameItem),
  surprises: done.filter(each => isRefund(each) || !planned.some(item => isSameItem(item, each))),
})

const hasSurprise = ({ surpriseItems, serviceSurpriseItems }: DayLine) => !!(surpriseItems?.length || serviceSurpriseItems?.length)

/**
 * Returns a line for each booking of a day, and for each customer who came or bought something without a booking. A line compares plan
 * and results. Each bill belongs to exactly one line, so that the sum of all lines is the total of the day.
 */
export function listDayLines(salon: Salon, scope: DayScope): DayLine[] {
  const { shopId, from, until, userIds, beauticianIds } = scope
  const bookings = salon.reservations
    .where(
      ({ startTime, userId, isOccupy, status, ...each }) =>
        each.shopId === shopId
        && startTime >= from
        && startTime < until
        && isOccupy === 'N'
        && status !== 'CANCEL'
        && !!each.customerId
        && beauticianIds.includes(userId!),
    )
    .sort((one, other) => one.startTime - other.startTime)

  const bills = findCreditedBills(salon, scope)
  const byNo = createStaffFinder(salon.staff)
  const billsOfBookings = new Map(bookings.map(({ id }) => [id, [] as Bill[]]))
  const others = new Map<string, { userId: Id; customerId: Id; bills: Bill[] }>()
  for (const bill of bills) {
    const { id, customerId } = bill
    const booking = bookings.find(({ billId }) => billId === id) ?? bookings.find(each => each.customerId === customerId)
    if (booking) {
      billsOfBookings.get(booking.id)!.push(bill)
      continue
    }
    const customer = salon.customers.get(customerId)
    const involved = [
      ...[...bill.consumeList, ...bill.purchaseList.flatMap(({ billExtList }) => billExtList)].flatMap(each =>
        each.billUserList.map(({ userId }) => userId),
      ),
      byNo(shopId, customer?.distributionSubUserNo)?.id,
    ]
    const userId = beauticianIds.find(each => involved.includes(each)) ?? userIds[0]!
    const key = `${userId}-${customerId}`
    if (!others.has(key)) others.set(key, { userId, customerId, bills: [] })
    others.get(key)!.bills.push(bill)
  }

  /**
   * Returns the line of a customer and an employee, with the results of these bills. Without a plan, everything that was sold or used
   * counts as unplanned.
   */
  function createLine(customerId: Id, userId: Id, own: Bill[], plan?: DayPlan): DayLine {
    const { sales, uses } = listSalesAndUses(own, scope)
    const [sold, used] = [compareWithPlan(plan?.items ?? [], sales), compareWithPlan(plan?.serviceItems ?? [], uses)]
    const { cash, consume } = addUp(own, { from, until, shopId, userIds })
    const [next] = salon.reservations
      .where(each => each.customerId === customerId && each.startTime >= until && each.status === 'NORMAL')
      .sort((one, other) => one.startTime - other.startTime)
    const visit = own.find(({ submitTime }) => submitTime >= from && submitTime < until)
    const customer = salon.customers.get(customerId)
    return {
      customer,
      userId,
      userName: salon.staff.get(userId)?.name,
      billTime: visit && clock(visit.submitTime),
      nextReservationTime: next && monthAndDay(next.startTime),
      viTags: plan?.viTags ?? customer?.viTags ?? [],
      helper: plan?.helper,
      remark: plan?.remark,
      // These four amounts are in yuan, unlike the amounts of the items.
      purchaseKpi: plan && plan.purchaseKpi / 100,
      kpi: plan && plan.kpi / 100,
      cashKpi: cash / 100,
      serviceKpi: consume / 100,
      items: sold.planned,
      surpriseItems: sold.surprises,
      serviceItems: used.planned,
      serviceSurpriseItems: used.surprises,
    }
  }

  return [
    ...bookings.map(booking => {
      const { id: reservationId, customerId, userId, startTime, status, roomName, bedName } = booking
      return {
        ...createLine(customerId!, userId!, billsOfBookings.get(reservationId)!, findDayPlan(salon, booking)),
        reservationId,
        reservationTime: clock(startTime),
        reservationStatus: statusNames[status],
        reservationStatusValue: status,
        bedNo: [roomName, bedName].filter(Boolean).join('/'),
      }
    }),
    ...[...others.values()].map(({ customerId, userId, bills: own }) => createLine(customerId, userId, own)),
  ].map(line => ({ ...line, itemTypes: [...(line.reservationId ? ['reservation'] : []), ...(hasSurprise(line) ? ['surprise'] : [])] }))
}
