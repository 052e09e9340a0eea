import type { Customer } from '../records/customer'
import {
  beauticianMonth, customerResult, monthPlan, planLine, type BeauticianMonth, type CustomerResult, type LineTargets, type MonthPlan, type PlanLine, type PlanStatus, type PlanTargets,
} from '../records/phase-plan'
import type { ManagerRole } from '../records/staff'
import { read, write } from '../request/calls'
import { list, orNull } from '../request/shape'
import type { EpochMs, Id, Paging } from '../wire'

/** An employee and a month. */
export interface PlanKey {
  shopId?: Id
  departmentNo?: string
  userId: Id
  year: number
  month: number
}

/** The month of a shop's beauticians: of those of an adviser or a department, or of one. */
export const getMonthPlans = read<
  { shopId: Id; departmentNo?: string; year: number; month: number; userId?: Id; adviserId?: Id } & Paging,
  BeauticianMonth[]
>('GET /user/{merchantId}/second/user_month_kpi', { returns: list(beauticianMonth) })

/**
 * An employee's plan of a month with all its lines, or `null`. A refused plan isn't the month's plan any more; it is returned
 * if `status` is "REFUSE".
 */
export const getMonthPlan = read<PlanKey & { type?: ManagerRole; id?: Id; status?: 'REFUSE' }, MonthPlan | null>(
  'GET /user/{merchantId}/second/user_month_kpi_detail', { returns: orNull(monthPlan), sends: query => ({ ...query, clientType: 'APP' }) })

/**
 * An employee's plan of a month with one page of its customers. `viTag` filters by phases (joined with commas), `queryParam` by
 * name or mobile number.
 */
export const getMonthPlanPage = read<
  PlanKey & { type?: ManagerRole; viTag?: string; queryParam?: string } & Paging,
  MonthPlan | null
>('GET /user/{merchantId}/second/user_month_kpi_detail', { returns: orNull(monthPlan) })

/** The customers for whom an employee has saved a plan in a month. They are saved one by one, before the month's plan. */
export const getPlannedCustomers = read<Omit<PlanKey, 'departmentNo'>, PlanLine[]>('GET /user/{merchantId}/second/user_month_kpi_detail', {
  returns: list(planLine),
  sends: ({ year, month, ...query }) => ({ ...query, year: String(year), month: String(month), optType: 'getTargetCustomerId' }),
})

/** A customer's line, as it is saved. Without `kpi` the customer is part of the plan, but nothing is planned. */
export type SavedPlanLine = Pick<PlanLine, 'customerId' | 'viTags' | 'ext' | 'serviceExt' | 'purpose' | 'helper' | 'remark'> & {
  customer?: Pick<Customer, 'id'> | null
  kpi?: LineTargets
}

/** Saves the month's plan, or submits it to the adviser. */
export const saveMonthPlan = write<
  PlanKey & { type: 'SECOND'; kpi: PlanTargets; details: SavedPlanLine[]; status: 'NORMAL' | 'SUBMIT'; adviserId: Id },
  null
>('POST /user/{merchantId}/second/user_month_kpi', { changes: 'plan' })

/** Approves, refuses or withdraws a plan. */
export const changePlanStatus = write<MonthPlan & { status: PlanStatus }, null>(
  'PATCH /user/{merchantId}/second/user_month_kpi/:id', { changes: 'plan' })

/** Saves what is planned for one customer. */
export const savePlanLine = write<PlanKey & { type: 'SECOND' } & SavedPlanLine, null>(
  'POST /user/{merchantId}/second/user_month_kpi_detail', { changes: 'plan' })

/** What a customer has bought and used in a period; with `userId` only what an employee sold or did. */
export const getCustomerResults = read<
  { customerId: Id; shopId?: Id; userId?: Id; startTime: EpochMs; endTime: EpochMs },
  CustomerResult[]
>('GET /cashier/{merchantId}/user_kpi_detail', { returns: list(customerResult) })
