import type { Customer } from '@/core/records/customer'
import {
  beauticianMonth,
  customerResult,
  monthPlan,
  planLine,
  type BeauticianMonth,
  type CustomerResult,
  type LineTargets,
  type MonthPlan,
  type PlanLine,
  type PlanStatus,
  type PlanTargets,
} from '../records/phase-plan'
import type { ManagerRole } from '@/core/records/staff'
import { read, write } from '@/core/request/calls'
import { list, orNull } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, Id, Paging } from '@/core/wire'

export interface PlanKey {
  shopId?: Id
  departmentNo?: string
  userId: Id
  year: number
  month: number
}

/** Loads the monthly plans of a shop's beauticians, or only those of a department, an adviser's group or one beautician. */
export const getMonthPlans = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; userId?: Id; adviserId?: Id } & Paging,
  BeauticianMonth[]
>('GET /user/{merchantId}/second/user_month_kpi', { returns: list(beauticianMonth) })

/** Loads an employee's plan for a month with all customers. Refused plans are only returned if `status` is "REFUSE". */
export const getMonthPlan = read<PlanKey & { type?: ManagerRole; id?: Id; status?: 'REFUSE' }, MonthPlan | null>(
  'GET /user/{merchantId}/second/user_month_kpi_detail',
  { returns: orNull(monthPlan), sends: query => ({ ...query, clientType: 'APP' }) },
)

/** Loads an employee's plan for a month with one page of its customers, who can be filtered. */
export const getMonthPlanPage = read<
  PlanKey & { type?: ManagerRole; viTag?: CommaSeparated; queryParam?: string } & Paging,
  MonthPlan | null
>('GET /user/{merchantId}/second/user_month_kpi_detail', { returns: orNull(monthPlan) })

/** Loads the customer plans that an employee has already saved for a month. */
export const getPlannedCustomers = read<Omit<PlanKey, 'departmentNo'>, PlanLine[]>('GET /user/{merchantId}/second/user_month_kpi_detail', {
  returns: list(planLine),
  sends: ({ year, month, ...query }) => ({ ...query, year: String(year), month: String(month), optType: 'getTargetCustomerId' }),
})

/** The plan for a customer in the format for saving. Without `kpi`, the customer has no targets. */
export type SavedPlanLine = Pick<PlanLine, 'customerId' | 'viTags' | 'ext' | 'serviceExt' | 'purpose' | 'helper' | 'remark'> & {
  customer?: Pick<Customer, 'id'> | null
  kpi?: LineTargets
}

export const saveMonthPlan = write<
  PlanKey & { type: 'SECOND'; kpi: PlanTargets; details: SavedPlanLine[]; status: 'NORMAL' | 'SUBMIT'; adviserId: Id },
  null
>('POST /user/{merchantId}/second/user_month_kpi', { changes: 'plan' })

export const changePlanStatus = write<MonthPlan & { status: PlanStatus }, null>('PATCH /user/{merchantId}/second/user_month_kpi/:id', {
  changes: 'plan',
})

export const savePlanLine = write<PlanKey & { type: 'SECOND' } & SavedPlanLine, null>(
  'POST /user/{merchantId}/second/user_month_kpi_detail',
  { changes: 'plan' },
)

export const getCustomerResults = read<
  { customerId: Id; shopId?: Id; userId?: Id; startTime: EpochMs; endTime: EpochMs },
  CustomerResult[]
>('GET /cashier/{merchantId}/user_kpi_detail', { returns: list(customerResult) })
