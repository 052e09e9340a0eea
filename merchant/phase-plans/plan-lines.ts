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

/** Plans for single customers, by id and by beautician and month. There is at most one for each customer, beautician and month. */
const storedLines = perSalon(({ id }) => ({ table: new Table<StoredLine>(firstId(id)), byKey: new Map<string, Map<Id, StoredLine>>() }))
const keyOf = ({ userId, year, month }: PlanKey) => [userId, year, month].join()

/** Returns what a beautician has planned for each customer in a month. The keys are the customers' ids. */
export const findLines = (salon: Salon, key: PlanKey): ReadonlyMap<Id, StoredLine> =>
  storedLines(salon).byKey.get(keyOf(key)) ?? new Map<Id, StoredLine>()

export const getLine = (salon: Salon, id: Id) => storedLines(salon).table.get(id)

/**
 * Stores what a beautician plans for a customer in a month. An earlier record for the same month is replaced under the same id, but the old
 * object isn't changed, because refused and withdrawn monthly plans still show it.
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
