import type { getAllCustomerTargets, getCustomerTargets, getEmployeeTargets } from '@/core/calls/kpi'
import type { EmployeeTargets, TargetedCustomer, TargetItem } from '@/core/records/kpi'
import { parseChoices, parseIds, type Routes, type StaffCall } from '../api'
import { ok, page } from '../replies'
import type { Salon } from '../salon/salon'
import { scopeFilter } from '../scope'
import { refuseUnless, seesCustomer } from '../sign-in/roles'
import { workOf, type TargetedEmployee } from './counted-work'
import { calculateCustomerTargets, createHistoryFinder } from './customer-targets'
import { findBillsOfMonth, findTargetedEmployees, parseScope, type MonthScope } from './employees'
import { measureKpis } from './measure'
import { findTarget } from './set-targets'

type ContentOf<Given extends (...sent: never[]) => Promise<{ content: unknown }>> = Awaited<ReturnType<Given>>['content']
type Query = Record<string, string | undefined>

const addUpResults = ({ perf = 0, consumePerf = 0 }: TargetedCustomer) => perf + consumePerf
const hasItems = ({ ext, consumeExt }: TargetedCustomer) => !!(ext?.length || consumeExt?.length)

/**
 * Returns the given employees in the same order, each with the assigned customers for whom something was planned, sold or done in the
 * month.
 */
function listTargetedCustomers(salon: Salon, employees: TargetedEmployee[], { shopId, from, until }: MonthScope) {
  const historyOf = createHistoryFinder(salon)
  const found = new Map(employees.map(employee => [`${employee.staff.id}-${employee.positionNo}`, [] as TargetedCustomer[]]))
  const nos = new Set(employees.map(({ staff }) => staff.no))
  const customers = salon.customers.where(
    each => each.shopId === shopId && each.isInvalid === 'N' && each.users.some(({ no }) => nos.has(no)),
  )
  for (const customer of customers) {
    const { id, name, gender, avatar, stage, classifyCode, classifySubCode, classifyThdCode } = customer
    const shown = { id, name, gender, avatar, stage, classifyCode, classifySubCode, classifyThdCode }
    for (const { userId, positionNo, ...target } of calculateCustomerTargets(salon, customer, [from, until], historyOf(id))) {
      found.get(`${userId}-${positionNo}`)?.push({ customerId: id, customer: shown, ...target })
    }
  }
  return employees.map(employee => ({
    employee,
    rows: found
      .get(`${employee.staff.id}-${employee.positionNo}`)!
      .filter(hasItems)
      .sort((one, other) => addUpResults(other) - addUpResults(one)),
  }))
}

/** Returns an employee's target for the month in yuan, or 0 if none is set. */
const findMonthTarget = (salon: Salon, { staff, positionNo }: TargetedEmployee, { year, month }: MonthScope, kpiType: 'CASH' | 'CONSUME') =>
  findTarget(salon, { year, month, userId: staff.id, positionNo, kpiType })?.kpi ?? 0

/**
 * Returns a page of the employees' customers, grouped by employee. If an employee's customers continue on the next page, both pages contain
 * the employee.
 */
function replyWithAllTargets({ salon, me, role, query }: StaffCall) {
  const scope = parseScope(me, query)
  const employees = findTargetedEmployees(salon, me, role, scope)
  const rows = listTargetedCustomers(salon, employees, scope).flatMap(({ employee, rows: own }) => own.map(row => ({ employee, row })))
  const { content, count } = page(rows, query)
  const data: EmployeeTargets[] = []
  for (const { employee, row } of content) {
    const {
      staff: { id: userId },
      positionNo,
    } = employee
    const last = data.at(-1)
    if (last?.userId === userId && last.positionNo === positionNo) last.data.push(row)
    else data.push({ userId, positionNo, kpi: findMonthTarget(salon, employee, scope, 'CASH'), data: [row] })
  }
  return ok<ContentOf<typeof getAllCustomerTargets>>({ data }, { count })
}

function replyWithEmployeeTargets({ salon, me, role, query }: StaffCall) {
  const { userId, positionNo, detailState: state = 'ALL' } = query as Query
  const scope = parseScope(me, query)
  const employee = findTargetedEmployees(salon, me, role, scope).find(
    ({ staff, positionNo: no }) => staff.id === Number(userId) && (!positionNo || no === positionNo),
  )
  if (!employee) return ok(null)

  const isWanted = ({ detailState }: TargetItem) => state === 'ALL' || detailState === state
  const { rows } = listTargetedCustomers(salon, [employee], scope)[0]!
  const wanted = rows
    .map(row => ({ ...row, ext: row.ext?.filter(isWanted), consumeExt: row.consumeExt?.filter(isWanted) }))
    .filter(hasItems)
  const { content: data, count } = page(wanted, query)
  const { CASH, CONSUME } = measureKpis(findBillsOfMonth(salon, scope), { ...scope, ...workOf(employee) })
  return ok<ContentOf<typeof getEmployeeTargets>>(
    {
      userId: employee.staff.id,
      positionNo: employee.positionNo,
      kpi: findMonthTarget(salon, employee, scope, 'CASH'),
      perf: Math.round(CASH * 100),
      consumeKpi: findMonthTarget(salon, employee, scope, 'CONSUME'),
      consumePerf: Math.round(CONSUME * 100),
      detailKpiTotal: rows.reduce((sum, { kpi = 0 }) => sum + kpi, 0),
      detailConsumeKpiTotal: rows.reduce((sum, { consumeKpi = 0 }) => sum + consumeKpi, 0),
      data,
    },
    { count },
  )
}

/** Returns the targets for the requested customers, with an entry for each employee who is assigned to a customer. */
function replyWithCustomerTargets({ salon, me, role, query }: StaffCall) {
  const { customerIds, shopId, departmentNo, year, month } = query as Query
  const isRequested = scopeFilter({ shopId, departmentNo })
  const customers = parseIds(customerIds)
    .flatMap(id => salon.customers.get(id) ?? [])
    .filter(each => seesCustomer(me, role, each) && isRequested({ ...each, isInvalid: 'N' }))
  if (!customers.length) return ok<ContentOf<typeof getCustomerTargets>>([])
  const { from, until } = parseScope(me, { shopId: String(customers[0]!.shopId), year, month })
  return ok<ContentOf<typeof getCustomerTargets>>(customers.flatMap(each => calculateCustomerTargets(salon, each, [from, until])))
}

const scenes = { APP_QUERY_ALL: replyWithAllTargets, APP_QUERY_ONE: replyWithEmployeeTargets, APP_QUERY_CUSTOMER: replyWithCustomerTargets }

export const customerTargetRoutes: Routes = ({ forStaff }) => {
  forStaff('GET /user/{merchantId}/user_kpi_detail', call => {
    const [scene = 'APP_QUERY_CUSTOMER'] = parseChoices(call.query.scene, Object.keys(scenes) as (keyof typeof scenes)[])
    // Everyone who can open a customer's page may see the targets on it.
    if (scene !== 'APP_QUERY_CUSTOMER') refuseUnless(call.me, 'openTargets')
    return scenes[scene](call)
  })
}
