import type { EpochMs, Id } from '@/core/wire'
import { articleIds } from '../salon/figures'
import type { Bill, ConsumeLine, ServiceLog, StaffShare } from '../salon/records'
import type { Salon } from '../salon/salon'

/** A visit that needs a service log. */
export interface Visit {
  bill: Bill
  /** The employee who served the customer and writes the log. */
  staff: StaffShare
  log?: ServiceLog
}

const isService = ({ item }: ConsumeLine) => !articleIds.has(item[0].id)

/**
 * Returns the employee who must write the log of a bill: the one who did its first service. Bills that are open, cancelled or
 * without a service need no log.
 */
export function findLogWriter({ status, settledTime, consumeList }: Bill): StaffShare | undefined {
  if (status !== 'NORMAL' || !settledTime) return
  return consumeList.find(isService)?.billUserList[0]
}

/** All logs except deleted ones. */
export const existingLogs = ({ logs }: Salon) => logs.where(({ status }) => status === 'NORMAL')

/** Selects visits and logs by period, employee and customer. */
export interface Scope {
  from: EpochMs
  until: EpochMs
  covers: (userId: Id, customerId: Id) => boolean
}

export const allVisits: Scope = { from: 0, until: Infinity, covers: () => true }

/** Finds the visits that need a log, latest first. They count for the day of the visit. */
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

/** A log counts for the day of its visit, so that written and missing logs add up to the visits of a day. */
const countedTime = ({ consumeTime, createTs }: ServiceLog) => consumeTime || createTs

/** Finds logs, latest first. */
export function findLogs(salon: Salon, { from, until, covers }: Scope) {
  return existingLogs(salon)
    .filter(log => countedTime(log) >= from && countedTime(log) <= until && covers(log.userId, log.customerId))
    .sort((one, other) => other.createTs - one.createTs)
}
