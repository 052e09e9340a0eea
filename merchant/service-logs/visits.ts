import type { Id } from '@/core/wire'
import { articleIds } from '../salon/figures'
import type { Period } from '../salon/periods'
import type { Bill, ConsumeLine, ServiceLog, StaffShare } from '../salon/records'
import type { Salon } from '../salon/salon'

/** Visit for which a service log is needed. */
export interface Visit {
  bill: Bill
  /** Employee who served the customer and therefore writes the log. */
  staff: StaffShare
  log?: ServiceLog
}

/** Whether a service was used, and not a deposited article taken home. */
const isService = ({ item }: ConsumeLine) => !articleIds.has(item[0]!.id)

/**
 * Returns the employee who has to write the service log of a bill: the one who did the first service. Open and cancelled bills need no log.
 */
export function findLogWriter({ status, settledTime, consumeList }: Bill): StaffShare | undefined {
  if (status !== 'NORMAL' || !settledTime) return
  return consumeList.find(isService)?.billUserList[0]
}

/**
 * Returns the fields that change when a service log is unlinked from its visit. The author then counts as the employee who served the
 * customer.
 */
export const clearedVisitFields = ({ createUser }: ServiceLog) =>
  ({ billId: undefined, billNo: undefined, consumeTime: '', userId: createUser.id }) satisfies Partial<ServiceLog>

export const existingLogs = ({ logs }: Salon) => logs.where(({ status }) => status === 'NORMAL')

/** Selects visits and logs. Unlike in other periods, `until` is included. */
export interface Scope extends Period {
  covers: (userId: Id, customerId: Id) => boolean
}

export const allVisits: Scope = { from: 0, until: Infinity, covers: () => true }

/**
 * Returns the visits in the scope that need a service log, the latest first. A visit belongs to the period in which its bill was entered.
 */
export function findVisits(salon: Salon, { from, until, covers }: Scope): Visit[] {
  const logs = new Map(existingLogs(salon).map(log => [log.billId, log]))
  const visits: Visit[] = []
  for (const bill of salon.bills.values()) {
    if (bill.submitTime < from || bill.submitTime > until) continue
    const staff = findLogWriter(bill)
    if (staff && covers(staff.userId, bill.customerId)) visits.push({ bill, staff, log: logs.get(bill.id) })
  }
  return visits.sort((one, other) => other.bill.submitTime - one.bill.submitTime)
}

/**
 * Returns the time by which a log belongs to a period: that of the visit, so that written and missing logs add up to all visits. Logs
 * without a visit count on the day on which they were written.
 */
const countedTime = ({ consumeTime, createTs }: ServiceLog) => consumeTime || createTs

export function findLogs(salon: Salon, { from, until, covers }: Scope) {
  return existingLogs(salon)
    .filter(log => countedTime(log) >= from && countedTime(log) <= until && covers(log.userId, log.customerId))
    .sort((one, other) => other.createTs - one.createTs)
}
