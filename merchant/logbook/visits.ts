import type { EpochMs, Id } from '@/core/wire'
import { articleIds } from '../salon/figures'
import type { Bill, ConsumeLine, ServiceLog, StaffShare } from '../salon/records'
import type { Salon } from '../salon/salon'

/** A visit about which somebody is to write. */
export interface Visit {
  bill: Bill
  /** Who served, and so writes. */
  staff: StaffShare
  log?: ServiceLog
}

const isService = ({ item }: ConsumeLine) => !articleIds.has(item[0].id)

/**
 * Who is to write about a bill: whoever did its first service, once it is settled. About one that was taken back, or that only
 * sold something or handed it out, nobody writes. Everything that counts logs, written or missing, asks here.
 */
export function findLogWriter({ status, settledTime, consumeList }: Bill): StaffShare | undefined {
  if (status !== 'NORMAL' || !settledTime) return
  return consumeList.find(isService)?.billUserList[0]
}

/** The logs that haven't been deleted. */
export const existingLogs = ({ logs }: Salon) => logs.where(({ status }) => status === 'NORMAL')

/** What a list or a figure is about: a time, and whose work or which customer's. */
export interface Scope {
  from: EpochMs
  until: EpochMs
  covers: (userId: Id, customerId: Id) => boolean
}

export const allVisits: Scope = { from: 0, until: Infinity, covers: () => true }

/** The visits of a time that want a log, the latest first. A visit counts for the day on which she was there. */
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

/** A log counts for the day of its visit, so that what is written and what is missing add up to the visits of a day. */
const dayOf = ({ consumeTime, createTs }: ServiceLog) => consumeTime || createTs

/** The logs of a time, the latest first. */
export function findLogs(salon: Salon, { from, until, covers }: Scope) {
  return existingLogs(salon)
    .filter(log => dayOf(log) >= from && dayOf(log) <= until && covers(log.userId, log.customerId))
    .sort((one, other) => other.createTs - one.createTs)
}
