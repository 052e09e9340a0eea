import {
  beauticianMonth,
  customerResult,
  monthPlan,
  planLine,
  type BeauticianMonth,
  type CustomerResult,
  type MonthPlan,
  type monthPlanChange,
  type planDecision,
  type PlanLine,
  type planLineChange,
} from '../records/phase-plan'
import type { ManagerRole } from '@/core/records/staff'
import { read, write } from '@/core/request/calls'
import { list, orNull, type RecordOf } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, Id, Paging } from '@/core/wire'

export interface PlanKey {
  shopId?: Id
  departmentNo?: string
  userId: Id
  year: number
  month: number
}

export const getMonthPlans = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; userId?: Id; adviserId?: Id } & Paging,
  BeauticianMonth[]
>('GET /user/{merchantId}/second/user_month_kpi', { returns: list(beauticianMonth) })

/** Loads an employee's plan for a month with all its customers. Refused plans are only returned if `status` is "REFUSE". */
export const getMonthPlan = read<PlanKey & { type?: ManagerRole; id?: Id; status?: 'REFUSE' }, MonthPlan | null>(
  'GET /user/{merchantId}/second/user_month_kpi_detail',
  { returns: orNull(monthPlan), sends: query => ({ ...query, clientType: 'APP' }) },
)

/** Loads an employee's plan for a month with one page of its customers. `viTag` filters the customers by phase, `queryParam` by name. */
export const getMonthPlanPage = read<
  PlanKey & { type?: ManagerRole; viTag?: CommaSeparated; queryParam?: string } & Paging,
  MonthPlan | null
>('GET /user/{merchantId}/second/user_month_kpi_detail', { returns: orNull(monthPlan) })

/** Loads the customer plans that an employee has already saved for a month. */
export const getPlannedCustomers = read<Omit<PlanKey, 'departmentNo'>, PlanLine[]>('GET /user/{merchantId}/second/user_month_kpi_detail', {
  returns: list(planLine),
  sends: ({ year, month, ...query }) => ({ ...query, year: String(year), month: String(month), optType: 'getTargetCustomerId' }),
})

export const saveMonthPlan = write<RecordOf<typeof monthPlanChange>, null>('POST /user/{merchantId}/second/user_month_kpi', {
  changes: 'plan',
})

export const changePlanStatus = write<RecordOf<typeof planDecision>, null>('PATCH /user/{merchantId}/second/user_month_kpi/:id', {
  changes: 'plan',
})

export const savePlanLine = write<RecordOf<typeof planLineChange>, null>('POST /user/{merchantId}/second/user_month_kpi_detail', {
  changes: 'plan',
})

export const getCustomerResults = read<
  { customerId: Id; shopId?: Id; userId?: Id; startTime: EpochMs; endTime: EpochMs },
  CustomerResult[]
>('GET /cashier/{merchantId}/user_kpi_detail', { returns: list(customerResult) })
