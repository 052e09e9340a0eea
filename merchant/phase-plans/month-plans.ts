import type { PlanKpi, PlanStatus, PlanTargets } from '@/phase-plans/records/phase-plan'
import type { EpochMs, Id } from '@/core/wire'
import type { Staff } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'
import { findTarget, storeTarget } from '../targets/set-targets'
import { kpiCodes, planKpis } from './plan-figures'
import type { PlanKey, StoredLine } from './plan-lines'

export interface PlannedCustomer {
  customerId: Id
  viTags: string[]
  line?: StoredLine
}

export interface StoredPlan extends PlanKey {
  id: Id
  shopId: Id
  departmentNo?: string
  adviserId: Id
  status: PlanStatus
  refuseReason?: string
  kpi: PlanTargets
  customers: PlannedCustomer[]
  createTs: EpochMs
  lastUpdateTs: EpochMs
}

/** A salon's monthly plans, including refused and withdrawn ones. */
export const plansOf = perSalon(({ id }) => new Table<StoredPlan>(firstId(id)))

const isOfMonth =
  ({ userId, year, month }: PlanKey) =>
  (plan: StoredPlan) =>
    plan.userId === userId && plan.year === year && plan.month === month

/** Returns a beautician's saved, submitted or approved plan for a month. */
export const findCurrentPlan = (salon: Salon, key: PlanKey) =>
  plansOf(salon)
    .where(isOfMonth(key))
    .filter(({ status }) => status === 'NORMAL' || status === 'SUBMIT' || status === 'FINALIZE')
    .at(-1)

export const findRefusedPlan = (salon: Salon, key: PlanKey) =>
  plansOf(salon)
    .where(isOfMonth(key))
    .filter(({ status }) => status === 'REFUSE')
    .at(-1)

export const findAdviser = ({ staff }: Salon, { shopId, groupSubNo }: Staff) =>
  groupSubNo
    ? staff.where(each => each.status === 'NORMAL' && each.shopId === shopId && !!each.groupUserNos && each.groupNo === groupSubNo)[0]
    : undefined

/** Returns the factor that converts an employee's target to a plan's target. Employees' amounts are in yuan, those of plans in fen. */
const unitOf = (name: PlanKpi) => (name === 'cashKpi' || name === 'serviceKpi' ? 100 : 1)

/**
 * Returns the targets that managers have set for a beautician's month. Amounts are in fen, as in a plan. Targets that weren't set are
 * missing.
 */
export function findEmployeeTargets(salon: Salon, { userId, year, month }: PlanKey): Partial<PlanTargets> {
  const targets = planKpis.flatMap(name => {
    const target = findTarget(salon, { userId, year, month, positionNo: 'SECOND', kpiType: kpiCodes[name] })
    return target ? [[name, target.kpi * unitOf(name)]] : []
  })
  return Object.fromEntries(targets) as Partial<PlanTargets>
}

/**
 * Returns the targets of a plan. For an approved plan, these are the beautician's present targets, which managers can change after the
 * approval.
 */
export const findPlanTargets = (salon: Salon, plan: StoredPlan): PlanTargets =>
  plan.status === 'FINALIZE' ? { ...plan.kpi, ...findEmployeeTargets(salon, plan) } : plan.kpi

/** Stores a plan's targets as the beautician's targets for the month. Targets of 0 are left out, so that existing ones stay. */
export function applyTargets(salon: Salon, { userId, year, month, kpi }: StoredPlan) {
  for (const name of planKpis) {
    const target = Math.round(kpi[name] / unitOf(name))
    if (target) storeTarget(salon, { userId, year, month, positionNo: 'SECOND', kpiType: kpiCodes[name], kpi: target })
  }
}
