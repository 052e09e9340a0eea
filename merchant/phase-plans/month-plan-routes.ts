import type {
  getCustomerResults,
  getMonthPlan,
  getMonthPlanPage,
  getMonthPlans,
  getPlannedCustomers,
} from '@/phase-plans/calls/phase-plans'
import type { CustomerResult } from '@/phase-plans/records/phase-plan'
import type { Routes, StaffCall } from '../api'
import { keywordFilter } from '../customers/keyword'
import { ok, page, Refusal } from '../replies'
import type { Customer, Staff } from '../salon/records'
import { wasEmployedAfter } from '../salon/staff'
import { listOf } from '../scope'
import { opensCustomer, seesShop } from '../sign-in/roles'
import { findBillsOfMonth, parseScope } from '../targets/employees'
import { listCustomerResults } from './customer-results'
import { findCurrentPlan, findEmployeeTargets, findPlanTargets, findRefusedPlan, plansOf } from './month-plans'
import { comparePlanFigures, measurePlanFigures } from './plan-figures'
import { findLines, type PlanKey } from './plan-lines'
import { toLineDetails, toMonthPlan } from './plan-replies'

type Caller = Pick<StaffCall, 'salon' | 'me' | 'role'>

function canSeePlansOf({ me, role }: Caller, staff: Staff) {
  if (staff.id === me.id) return true
  if (role === 'SECOND' || !seesShop(me, staff.shopId)) return false
  return role !== 'FIRST' || (!!me.groupNo && staff.groupSubNo === me.groupNo)
}

function findVisibleStaff(call: Caller, userId: unknown): Staff {
  const staff = call.salon.staff.get(Number(userId))
  if (!staff || !canSeePlansOf(call, staff)) throw new Refusal('AUTHORITY_FAIL', '您没有查看该员工计划的权限')
  return staff
}

/**
 * Finds the plan with the requested id or, if there is none, the employee's current plan for the requested month (with the status "REFUSE",
 * the latest refused one). `scope` contains the month of the plan, and `key` the requested month.
 */
function findRequestedPlan(call: StaffCall<unknown>) {
  const { salon } = call
  const query = call.query as Record<string, string | undefined>
  const scope = parseScope(call.me, query)
  const owner = findVisibleStaff(call, query.userId)
  const key: PlanKey = { userId: owner.id, year: scope.year, month: scope.month }
  const requested = query.id ? plansOf(salon).get(Number(query.id)) : undefined
  if (requested && requested.userId !== owner.id) throw new Refusal('AUTHORITY_FAIL', '您没有查看该计划的权限')
  const plan = requested ?? (query.status === 'REFUSE' ? findRefusedPlan(salon, key) : findCurrentPlan(salon, key))
  // If a plan was found, its own month replaces the requested one, because links in notifications may contain only the plan's id.
  return {
    plan,
    key,
    scope: plan ? { ...parseScope(call.me, { shopId: String(plan.shopId), year: String(plan.year), month: String(plan.month) }) } : scope,
  }
}

/**
 * Returns the requested plan, with only the customers who match the search and the requested phases (`viTag`). With `pageSize`, returns one
 * page of these customers.
 */
function replyWithPlan(call: StaffCall<unknown>) {
  const { plan, scope } = findRequestedPlan(call)
  if (!plan) return ok(null)
  const { viTag, queryParam, pageSize } = call.query as Record<string, string | undefined>
  const phases = listOf(viTag)
  const matches = queryParam ? keywordFilter(queryParam) : () => true
  /**
   * Whether the customer matches the search. If the user may not open the customer's record, only the name is searched, because otherwise
   * the search would reveal the mobile number.
   */
  const isFound = (customer: Customer) =>
    matches(opensCustomer(call.me, call.role, customer) ? customer : { ...customer, no: '', mobile: '' })
  const customers = plan.customers.filter(
    ({ customerId, viTags }) =>
      (!phases.length || viTags.some(code => phases.includes(code))) && isFound(call.salon.customers.get(customerId)!),
  )
  const { content, count } = pageSize ? page(customers, call.query) : ok(customers, { count: customers.length })
  return ok(toMonthPlan(call.salon, plan, scope, content), { count })
}

/** Returns what the employee has planned for single customers, whether or not the monthly plan was submitted. */
function replyWithSavedLines(call: StaffCall<unknown>) {
  const { salon } = call
  const lines = [...findLines(salon, findRequestedPlan(call).key).values()]
  return ok(
    lines.map(line => ({
      ...toLineDetails(line),
      customerId: line.customerId,
      viTags: line.viTags,
      customer: salon.customers.get(line.customerId),
      kpi: line.kpi,
    })),
  )
}

export const monthPlanRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getMonthPlans>('GET /user/{merchantId}/second/user_month_kpi', call => {
    const { salon, me, query } = call
    const scope = parseScope(me, query)
    const bills = findBillsOfMonth(salon, { ...scope, departmentNo: undefined })
    const beauticians = salon.staff.where(
      staff =>
        staff.shopId === scope.shopId
        && wasEmployedAfter(staff, scope.from)
        && !!staff.groupSubNo
        && canSeePlansOf(call, staff)
        && (!scope.departmentNo || staff.departmentNo === scope.departmentNo)
        && (!Number(query.userId) || staff.id === Number(query.userId)),
    )
    const { content, count } = page(beauticians, query)
    return ok(
      content.map(({ id: userId, shopId, departmentNo }) => {
        const { year, month } = scope
        const key = { userId, year, month }
        const current = findCurrentPlan(salon, key) ?? findRefusedPlan(salon, key)
        // The targets of a plan only apply once it is approved. Until then, the managers' targets apply.
        const targets = current?.status === 'FINALIZE' ? findPlanTargets(salon, current) : findEmployeeTargets(salon, key)
        return {
          id: current?.id,
          userId,
          shopId: shopId!,
          departmentNo,
          year,
          month,
          type: 'SECOND',
          status: current?.status,
          ...comparePlanFigures(targets, measurePlanFigures(bills, { ...scope, userIds: [userId] })),
        }
      }),
      { count },
    )
  })

  forStaff<typeof getMonthPlan | typeof getMonthPlanPage | typeof getPlannedCustomers>(
    'GET /user/{merchantId}/second/user_month_kpi_detail',
    call =>
      ((call.query as Record<string, string>).optType === 'getTargetCustomerId' ? replyWithSavedLines(call) : replyWithPlan(call)) as never,
  )

  forStaff<typeof getCustomerResults>('GET /cashier/{merchantId}/user_kpi_detail', call => {
    const { salon, query } = call
    const customer = call.customer(query.customerId)
    const [from, until] = [Number(query.startTime), Number(query.endTime) + 1]
    if (!(from > 0 && until > from)) throw new Refusal('INVALID_PARAMS', '请选择日期')
    const shopId = Number(query.shopId) || undefined
    const results: CustomerResult[] = listCustomerResults(salon.bills.toJSON(), {
      customerId: customer.id,
      from,
      until,
      shopId,
    })
    return ok(results)
  })
}
