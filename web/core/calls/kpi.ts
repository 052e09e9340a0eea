import {
  customerTarget, employeeDay, employeeMonth, employeeTargets, employeeTargetSummary, ownRank, rankedEmployee, setTarget,
  type CustomerTarget, type EmployeeDay, type EmployeeMonth, type EmployeeTargets, type EmployeeTargetSummary, type KpiCode,
  type OwnRank, type RankedEmployee, type SetTarget,
} from '../records/kpi'
import type { ManagerRole } from '../records/staff'
import { read, write } from '../request/calls'
import { list, orNull, shape } from '../request/shape'
import { metadata } from '../services'
import type { EpochMs, Id, Paging } from '../wire'

/** This month's targets for a customer, by employee. */
export const getCustomerTargets = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; customerIds: Id },
  CustomerTarget[]
>('GET /user/{merchantId}/user_kpi_detail', {
  returns: list(customerTarget),
  sends: query => ({ ...query, scene: 'APP_QUERY_CUSTOMER' }),
})

/** The employees of a department, and a month. */
export interface TargetScope {
  shopId: Id
  departmentNo?: string
  year: number
  month: number
}

/** The monthly figures of a department's employees. */
export const getEmployeeMonths = read<TargetScope & Paging, EmployeeMonth[]>(
  'GET /report/{merchantId}/shop_kpi', { returns: list(employeeMonth) })

/** The figures of each day of a month, for one KPI of all employees or all KPIs of one employee. */
export const getEmployeeDays = read<
  TargetScope & ({ kpiType: string } | { userId: Id; positionNo?: string }),
  EmployeeDay[]
>('GET /report/{merchantId}/user_kpi', { returns: list(employeeDay) })

/** The targets set for a department's employees. Each employee also has one entry without a type. */
export const getSetTargets = read<TargetScope, SetTarget[]>('GET /user/{merchantId}/user_kpi_config', { returns: list(setTarget) })

const saveKpiConfig = write<SetTarget[], null>('POST /user/{merchantId}/user_kpi_config?dataRole=:role', { changes: 'target' })

/** Saves targets; all of them or none. A list can't have a field for the role, so it is part of the address. */
export async function saveSetTargets(targets: SetTarget[]) {
  const { managerRole: role = '' } = (await metadata.getUser()) ?? {}
  return saveKpiConfig(targets, { role })
}

/** A page of a department's targets for customers, by employee. */
export const getAllCustomerTargets = read<TargetScope & Paging, { data: EmployeeTargets[] } | null>(
  'GET /user/{merchantId}/user_kpi_detail', {
    returns: orNull(shape<{ data: EmployeeTargets[] }>({ data: list(employeeTargets) }, {})),
    sends: query => ({ ...query, scene: 'APP_QUERY_ALL' }),
  })

/** A page of an employee's targets for customers; `detailState` selects those with items in this state. */
export const getEmployeeTargets = read<
  TargetScope & { userId: Id; positionNo?: string; detailState: string } & Paging,
  EmployeeTargetSummary | null
>('GET /user/{merchantId}/user_kpi_detail', {
  returns: orNull(employeeTargetSummary),
  sends: query => ({ ...query, scene: 'APP_QUERY_ONE' }),
})

/** Selects the employees to rank. Lists are joined with commas; a missing one selects all. */
export interface RankingQuery {
  kpiType: KpiCode
  startTime: EpochMs
  endTime: EpochMs
  shopIds?: string
  departmentNos?: string
  positionNos?: string
}
export const getRanking = read<RankingQuery & Paging, RankedEmployee[]>(
  'GET /report/{merchantId}/user_ranking', { returns: list(rankedEmployee) })

/** The user's own place. `currentPosition` is needed if all positions are ranked together. */
export const getOwnRank = read<RankingQuery & { userId?: Id; currentPosition?: ManagerRole }, OwnRank | null>(
  'GET /report/{merchantId}/user_ranking_detail', { returns: orNull(ownRank) })
