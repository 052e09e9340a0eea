import type { LineTargets, PlanItem } from '@/phase-plans/records/phase-plan'
import type { Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

export interface PlanKey {
  userId: Id
  year: number
  /** Month from 1 to 12. */
  month: number
}

/** What a beautician has planned for a customer in a month: sales, services and targets. */
export interface StoredLine extends PlanKey {
  id: Id
  customerId: Id
  viTags: string[]
  kpi: LineTargets
  ext: PlanItem[]
  serviceExt: PlanItem[]
  purpose: string
  helper: string
  remark: string
}

/** All plans for single customers, by id and by beautician and month. There is at most one for each customer, beautician and month. */
const storedLines = perSalon(({ id }) => ({ table: new Table<StoredLine>(firstId(id)), byKey: new Map<string, Map<Id, StoredLine>>() }))
const keyOf = ({ userId, year, month }: PlanKey) => [userId, year, month].join()

/** Returns what a beautician has planned for each customer in a month, by the customer's id. The map is empty if nothing is planned. */
export const findLines = (salon: Salon, key: PlanKey): ReadonlyMap<Id, StoredLine> =>
  storedLines(salon).byKey.get(keyOf(key)) ?? new Map<Id, StoredLine>()

export const getLine = (salon: Salon, id: Id) => storedLines(salon).table.get(id)

/**
 * Saves what a beautician plans for a customer in a month, and returns the saved record. If there is already a record for this beautician,
 * customer and month, the new one replaces it and gets the same id. The replaced object isn't changed, because refused and withdrawn
 * monthly plans still show it.
 */
export function storeLine(salon: Salon, line: Omit<StoredLine, 'id'>): StoredLine {
  const { table, byKey } = storedLines(salon)
  const known = byKey.get(keyOf(line)) ?? new Map<Id, StoredLine>()
  byKey.set(keyOf(line), known)
  const replaced = known.get(line.customerId)
  const stored = replaced ? { ...line, id: replaced.id } : table.add(line)
  table.set(stored.id, stored)
  known.set(line.customerId, stored)
  return stored
}
