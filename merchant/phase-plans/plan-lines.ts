import type { LineTargets, PlanItem } from '@/core/records/phase-plan'
import type { Id } from '@/core/wire'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

/** A beautician and a month. */
export interface PlanKey {
  userId: Id
  year: number
  /** From 1 to 12. */
  month: number
}

/** What a beautician plans for a customer in a month. */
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

/** There is one line for each beautician, month and customer. */
const storedLines = perSalon(({ id }) => ({ table: new Table<StoredLine>(firstId(id)), byKey: new Map<string, Map<Id, StoredLine>>() }))
const keyOf = ({ userId, year, month }: PlanKey) => [userId, year, month].join()

/** The lines of a beautician's month, by customer. */
export const findLines = (salon: Salon, key: PlanKey): ReadonlyMap<Id, StoredLine> => storedLines(salon).byKey.get(keyOf(key)) ?? new Map<Id, StoredLine>()

export const getLine = (salon: Salon, id: Id) => storedLines(salon).table.get(id)

/** Adds a line or replaces the one for the same customer. Plans that were refused or withdrawn keep the old one. */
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
