import {
  customerTarget,
  employeeDay,
  employeeMonth,
  employeeTargets,
  employeeTargetSummary,
  ownRank,
  rankedEmployee,
  setTarget,
  type CustomerTarget,
  type EmployeeDay,
  type EmployeeMonth,
  type EmployeeTargets,
  type EmployeeTargetSummary,
  type KpiCode,
  type OwnRank,
  type RankedEmployee,
  type SetTarget,
} from '../records/kpi'
import type { ManagerRole } from '../records/staff'
import { read, write } from '../request/calls'
import { list, orNull, shape } from '../request/shape'
import { metadata } from '../services'
import type { CommaSeparated, EpochMs, Id, Paging } from '../wire'

export const getCustomerTargets = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; customerIds: Id },
  CustomerTarget[]
>('GET /user/{merchantId}/user_kpi_detail', {
  returns: list(customerTarget),
  sends: query => ({ ...query, scene: 'APP_QUERY_CUSTOMER' }),
})

export interface TargetScope {
  shopId: Id
  departmentNo?: string
  year: number
  month: number
}

export const getEmployeeMonths = read<TargetScope & Paging, EmployeeMonth[]>('GET /report/{merchantId}/shop_kpi', {
  returns: list(employeeMonth),
})

/** Loads the KPI figures of each day of a month: one KPI of all employees, or all KPIs of one employee. */
export const getEmployeeDays = read<TargetScope & ({ kpiType: string } | { userId: Id; positionNo?: string }), EmployeeDay[]>(
  'GET /report/{merchantId}/user_kpi',
  { returns: list(employeeDay) },
)

/** Loads the targets of a department's employees. The result also contains a record without `kpiType` for each employee. */
export const getSetTargets = read<TargetScope, SetTarget[]>('GET /user/{merchantId}/user_kpi_config', { returns: list(setTarget) })

const saveKpiConfig = write<SetTarget[], null>('POST /user/{merchantId}/user_kpi_config?dataRole=:role', { changes: 'target' })

/** Saves employees' targets. The user's role is part of the address, because the request's body is a list and has no place for it. */
export async function saveSetTargets(targets: SetTarget[]) {
  const { managerRole: role = '' } = (await metadata.getUser()) ?? {}
  return saveKpiConfig(targets, { role })
}

export const getAllCustomerTargets = read<TargetScope & Paging, { data: EmployeeTargets[] } | null>(
  'GET /user/{merchantId}/user_kpi_detail',
  {
    returns: orNull(shape({ data: list(employeeTargets) })),
    sends: query => ({ ...query, scene: 'APP_QUERY_ALL' }),
  },
)

/** Loads the customer targets of one employee, only those that have items in the state `detailState`. */
export const getEmployeeTargets = read<
  TargetScope & { userId: Id; positionNo?: string; detailState: string } & Paging,
  EmployeeTargetSummary | null
>('GET /user/{merchantId}/user_kpi_detail', {
  returns: orNull(employeeTargetSummary),
  sends: query => ({ ...query, scene: 'APP_QUERY_ONE' }),
})

/** The KPI and period of a ranking, and the employees that it includes. A missing list of shops, departments or positions includes all. */
export interface RankingQuery {
  kpiType: KpiCode
  startTime: EpochMs
  endTime: EpochMs
  shopIds?: CommaSeparated
  departmentNos?: CommaSeparated
  positionNos?: CommaSeparated
}
export const getRanking = read<RankingQuery & Paging, RankedEmployee[]>('GET /report/{merchantId}/user_ranking', {
  returns: list(rankedEmployee),
})

/** Loads the user's own place in a ranking. `currentPosition` is needed if all positions are ranked together. */
export const getOwnRank = read<RankingQuery & { userId?: Id; currentPosition?: ManagerRole }, OwnRank | null>(
  'GET /report/{merchantId}/user_ranking_detail',
  { returns: orNull(ownRank) },
)
