import type { KpiCode, SetTarget } from '@/core/records/kpi'
import type { EpochMs, Fen, Id } from '@/core/wire'
import type { Staff } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

interface StoredTarget extends Pick<SetTarget, 'year' | 'month' | 'userId' | 'positionNo'> {
  id: Id
  kpiType: KpiCode
  /** An amount in yuan or a count, depending on the KPI. */
  kpi: number
}

const storedTargets = perSalon(({ id }) => {
  const table = new Table<StoredTarget>(firstId(id))
  return { table, byKey: new Map<string, StoredTarget>() }
})

export type TargetKey = Omit<StoredTarget, 'id' | 'kpi'>
const keyOf = ({ year, month, userId, positionNo, kpiType }: TargetKey) => [year, month, userId, positionNo, kpiType].join()

export const findTarget = (salon: Salon, key: TargetKey) => storedTargets(salon).byKey.get(keyOf(key))

/**
 * Returns the sum of the employees' targets for the month that contains `time`, in fen. If an employee has several positions, the targets
 * for all of them count.
 */
export function addUpEmployeeTargets(salon: Salon, staff: Staff[], time: EpochMs, kpiType: 'CASH' | 'CONSUME'): Fen {
  const date = new Date(time)
  const key = { year: date.getFullYear(), month: date.getMonth() + 1, kpiType }
  const targets = staff.flatMap(({ id: userId, levels }) =>
    levels.map(({ positionNo }) => findTarget(salon, { ...key, userId, positionNo })),
  )
  return targets.reduce((sum, target) => sum + (target?.kpi ?? 0) * 100, 0)
}

/** Saves a target, replacing an earlier one. Returns `false` if the same target was already set. */
export function storeTarget(salon: Salon, { kpi, ...key }: Omit<StoredTarget, 'id'>): boolean {
  const { table, byKey } = storedTargets(salon)
  const known = byKey.get(keyOf(key))
  if (known?.kpi === kpi) return false
  if (known) known.kpi = kpi
  else byKey.set(keyOf(key), table.add({ ...key, kpi }))
  return true
}
