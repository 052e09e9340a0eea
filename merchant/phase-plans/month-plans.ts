import type { KpiCode } from '@/core/records/kpi'
import type { PlanFigure, PlanKpi, PlanStatus, PlanTargets } from '@/core/records/phase-plan'
import type { EpochMs, Id } from '@/core/wire'
import { addUp, type Scope } from '../salon/figures'
import type { Bill, Staff } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'
import { findTarget, storeTarget } from '../targets/set-targets'
import type { PlanKey, StoredLine } from './plan-lines'

/** A customer of a plan. Without a line nothing is planned for the customer. */
export interface PlannedCustomer {
  customerId: Id
  viTags: string[]
  line?: StoredLine
}

/** A beautician's plan for a month. */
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

export const plansOf = perSalon(({ id }) => new Table<StoredPlan>(firstId(id)))

const isOfMonth = ({ userId, year, month }: PlanKey) => (plan: StoredPlan) =>
  plan.userId === userId && plan.year === year && plan.month === month

/** The month's plan. One that was refused or withdrawn doesn't count any more. */
export const findCurrentPlan = (salon: Salon, key: PlanKey) =>
  plansOf(salon).where(isOfMonth(key)).filter(({ status }) => status === 'NORMAL' || status === 'SUBMIT' || status === 'FINALIZE').at(-1)

export const findRefusedPlan = (salon: Salon, key: PlanKey) => plansOf(salon).where(isOfMonth(key)).filter(({ status }) => status === 'REFUSE').at(-1)

/** The adviser who leads a beautician's group. */
export const findAdviser = ({ staff }: Salon, { shopId, groupSubNo }: Staff) =>
  groupSubNo ? staff.where(each => each.status === 'NORMAL' && each.shopId === shopId && !!each.groupUserNos && each.groupNo === groupSubNo)[0] : undefined

const kpiCodes: Record<PlanKpi, KpiCode> = {
  cashKpi: 'CASH', serviceKpi: 'CONSUME', customerCountKpi: 'CUSTOMER_COUNT', customerTimesKpi: 'CUSTOMER_TIMES', newCustomerKpi: 'CUSTOMER_HOLD',
}
const planKpis = Object.keys(kpiCodes) as PlanKpi[]
/** Employees' targets are in yuan, plans in fen. */
const unitOf = (name: PlanKpi) => (name === 'cashKpi' || name === 'serviceKpi' ? 100 : 1)

/** The targets of a plan. Those of an approved plan are the beautician's targets of the month, which managers may change later. */
export function targetsOf(salon: Salon, { userId, year, month, status, kpi }: StoredPlan): PlanTargets {
  if (status !== 'FINALIZE') return kpi
  const current = planKpis.map(name => {
    const target = findTarget(salon, { userId, year, month, positionNo: 'SECOND', kpiType: kpiCodes[name] })
    return [name, target ? target.kpi * unitOf(name) : kpi[name]]
  })
  return Object.fromEntries(current) as PlanTargets
}

/** Makes the targets of an approved plan the beautician's targets of the month. Those are whole numbers, and 0 is none. */
export function applyTargets(salon: Salon, { userId, year, month, kpi }: StoredPlan) {
  for (const name of planKpis) {
    const target = Math.round(kpi[name] / unitOf(name))
    if (target) storeTarget(salon, { userId, year, month, positionNo: 'SECOND', kpiType: kpiCodes[name], kpi: target })
  }
}

/** What beauticians have reached, from the bills. */
export function measurePlan(bills: Iterable<Bill>, scope: Scope): PlanTargets {
  const { cash, consume, customerCount, customerTimes, customerHold } = addUp(bills, scope)
  return { cashKpi: cash, serviceKpi: consume, customerCountKpi: customerCount, customerTimesKpi: customerTimes, newCustomerKpi: customerHold }
}

/** Puts targets and results side by side. */
export const compare = <Name extends PlanKpi>(names: readonly Name[], targets: Partial<PlanTargets> | undefined, results: PlanTargets) =>
  Object.fromEntries(names.map(name => [name, { target: targets?.[name], actual: results[name] }])) as Record<Name, PlanFigure>
export const comparePlan = (targets: PlanTargets | undefined, results: PlanTargets) => compare(planKpis, targets, results)
