import type {
  changePlanStatus,
  getCustomerResults,
  getMonthPlan,
  getMonthPlanPage,
  getMonthPlans,
  getPlannedCustomers,
  saveMonthPlan,
  savePlanLine,
} from '@/phase-plans/calls/phase-plans'
import {
  monthPlanChange,
  planDecision,
  planLineChange,
  type CustomerResult,
  type LineTargets,
  type MonthPlan,
  type PlanItem,
  type PlanLine,
  type PlanStatus,
  type PlanTargets,
  type SavedPlanLine,
} from '@/phase-plans/records/phase-plan'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { keywordFilter } from '../customers/keyword'
import { notifyStaff } from '../notifications/notify-staff'
import { found, ok, page, Refusal } from '../replies'
import type { Bill, Customer, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { wasEmployedAfter } from '../salon/staff'
import { groupBy } from '../salon/table'
import { listOf } from '../scope'
import { opensCustomer, seesCustomer, seesShop } from '../sign-in/roles'
import { findBillsOfMonth, parseScope, type MonthScope } from '../targets/employees'
import { listCustomerResults, markFinishedItems } from './customer-results'
import {
  applyTargets,
  compareFigures,
  comparePlanFigures,
  findAdviser,
  findCurrentPlan,
  findEmployeeTargets,
  findPlanTargets,
  findRefusedPlan,
  lineKpis,
  measurePlanFigures,
  plansOf,
  type PlannedCustomer,
  type StoredPlan,
} from './month-plans'
import { findLines, storeLine, type PlanKey, type StoredLine } from './plan-lines'
import { isWholeNumber } from './targets'

type Caller = Pick<StaffCall, 'salon' | 'me' | 'role'>

/**
 * Tests whether the user may see an employee's plans. Advisers may see those of their group, and managers those of their shops.
 */
function canSeePlansOf({ me, role }: Caller, staff: Staff) {
  if (staff.id === me.id) return true
  if (role === 'SECOND' || !seesShop(me, staff.shopId)) return false
  return role !== 'FIRST' || (!!me.groupNo && staff.groupSubNo === me.groupNo)
}

/** Finds an employee. Refuses the request if the user may not see the employee's plans. */
function findVisibleStaff(call: Caller, userId: unknown): Staff {
  const staff = call.salon.staff.get(Number(userId))
  if (!staff || !canSeePlansOf(call, staff)) throw new Refusal('AUTHORITY_FAIL', '您没有查看该员工计划的权限')
  return staff
}

const toLineDetails = ({ id, ext, serviceExt, purpose, helper, remark }: StoredLine) => ({ id, ext, serviceExt, purpose, helper, remark })

/** Returns the lines of a plan with the customers' results, which are calculated from the month's bills. */
function toPlanLines(salon: Salon, customers: PlannedCustomer[], bills: Bill[], scope: MonthScope): PlanLine[] {
  const byCustomer = groupBy(bills, ({ customerId }) => customerId)
  return customers.map(({ customerId, viTags, line }) => {
    const own = byCustomer.get(customerId) ?? []
    const done = listCustomerResults(own, { ...scope, customerId })
    const isUse = ({ extType }: CustomerResult) => extType === 'CONSUME'
    return {
      customerId,
      customer: salon.customers.get(customerId),
      viTags,
      ...compareFigures(lineKpis, line?.kpi, measurePlanFigures(own, scope)),
      ...(line && toLineDetails(line)),
      ...(line && {
        ext: markFinishedItems(
          line.ext,
          done.filter(each => !isUse(each)),
        ),
        serviceExt: markFinishedItems(line.serviceExt, done.filter(isUse)),
      }),
    }
  })
}

const toPlanHeader = ({
  id,
  year,
  month,
  shopId,
  departmentNo,
  userId,
  adviserId,
  status,
  refuseReason,
  createTs,
  lastUpdateTs,
}: StoredPlan): MonthPlan => ({
  id,
  year,
  month,
  shopId,
  departmentNo,
  userId,
  type: 'SECOND',
  adviserId,
  status,
  refuseReason,
  createTs,
  lastUpdateTs,
})

/** Returns a plan with its totals, and with the lines of only these customers. */
function toMonthPlan(salon: Salon, plan: StoredPlan, scope: MonthScope, customers: PlannedCustomer[]): MonthPlan {
  const bills = findBillsOfMonth(salon, scope)
  const results = measurePlanFigures(bills, { ...scope, userIds: [plan.userId] })
  return {
    ...toPlanHeader(plan),
    ...comparePlanFigures(findPlanTargets(salon, plan), results),
    details: toPlanLines(salon, customers, bills, scope),
  }
}

/**
 * Returns the requested plan, if there is one, and the employee and month. Refuses the request if the user may not see the
 * employee's plans.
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
  // Uses the month of the plan, because links in notifications may contain only the plan's id.
  return {
    plan,
    key,
    scope: plan ? { ...parseScope(call.me, { shopId: String(plan.shopId), year: String(plan.year), month: String(plan.month) }) } : scope,
  }
}

/** Answers with the plan, and with the customers of the plan who match the search, all together or in pages. */
function replyWithPlan(call: StaffCall<unknown>) {
  const { plan, scope } = findRequestedPlan(call)
  if (!plan) return ok(null)
  const { viTag, queryParam, pageSize } = call.query as Record<string, string | undefined>
  const phases = listOf(viTag)
  const matches = queryParam ? keywordFilter(queryParam) : () => true
  /** Customers who belong to colleagues now are only found by name, because a search would otherwise reveal their mobile number. */
  const isFound = (customer: Customer) =>
    matches(opensCustomer(call.me, call.role, customer) ? customer : { ...customer, no: '', mobile: '' })
  const customers = plan.customers.filter(
    ({ customerId, viTags }) =>
      (!phases.length || viTags.some(code => phases.includes(code))) && isFound(call.salon.customers.get(customerId)!),
  )
  const { content, count } = pageSize ? page(customers, call.query) : ok(customers, { count: customers.length })
  return ok(toMonthPlan(call.salon, plan, scope, content), { count })
}

/** Answers with the lines that the employee has saved for single customers, whether or not the plan was submitted. */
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

/** Reads the targets with these names from a request. Missing targets are 0. Refuses the request if a target isn't a whole number. */
function parseTargets<Targets extends object>(kpi: Partial<Targets> | undefined, names: readonly (keyof Targets)[]): Targets {
  const targets = names.map(name => [name, Number(kpi?.[name] ?? 0)])
  if (!targets.every(([, value]) => isWholeNumber(value))) throw new Refusal('INVALID_PARAMS', '目标必须是不小于0的数字，数量必须是整数')
  return Object.fromEntries(targets) as Targets
}

/** Returns the planned items that a request contains. Refuses the request if an item is incomplete. */
function parseItems(items: unknown): PlanItem[] {
  const given = (items ?? []) as PlanItem[]
  const isItem = ({ name, num, numPrice }: PlanItem) => !!name && isWholeNumber(num) && num > 0 && (numPrice ?? 0) >= 0
  if (!Array.isArray(given) || !given.every(isItem)) throw new Refusal('INVALID_PARAMS', '项目信息不完整，请刷新后重试')
  return given.map(({ isComplete: _, ...item }) => item)
}

/** Reads a customer of a plan from a request. `planned` is missing if the beautician hasn't planned anything for the customer yet. */
function parsePlannedCustomer(
  { salon, me, role }: Caller,
  key: PlanKey,
  given: Partial<SavedPlanLine>,
): PlannedCustomer & { planned?: Omit<StoredLine, 'id'> } {
  const customer = salon.customers.get(Number(given.customerId))
  if (!customer || !seesCustomer(me, role, customer)) throw new Refusal('INVALID_PARAMS', '没有找到该顾客，请刷新后重试')
  const { purpose = '', helper = '', remark = '', viTags = [] } = given
  if (purpose.length > 200 || helper.length > 100 || remark.length > 100) throw new Refusal('INVALID_PARAMS', '文字过长，请缩短后重试')
  const planned = given.kpi && {
    ...key,
    customerId: customer.id,
    viTags,
    kpi: parseTargets<LineTargets>(given.kpi, lineKpis),
    ext: parseItems(given.ext),
    serviceExt: parseItems(given.serviceExt),
    purpose,
    helper,
    remark,
  }
  return { customerId: customer.id, viTags, planned }
}

/** Reads the employee and month of a plan that is to be changed. Refuses plans of colleagues and of past months. */
function parseOwnPlanKey({ me, body }: StaffCall<PlanKey & { shopId?: Id }>): PlanKey {
  const [userId, year, month] = [Number(body.userId), Number(body.year), Number(body.month)]
  if (userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能制定自己的计划')
  if (!(year > 2000 && month >= 1 && month <= 12)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  if (new Date(year, month).getTime() <= Date.now()) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
  return { userId, year, month }
}

const decisions = { FINALIZE: '通过', REFUSE: '拒绝' } as const

export const monthPlanRoutes: Routes = ({ forStaff }, backend) => {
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

  forStaff<typeof saveMonthPlan>('POST /user/{merchantId}/second/user_month_kpi', monthPlanChange, call => {
    const { salon, me, role, body, announceChange } = call
    const key = parseOwnPlanKey(call)
    const adviser = findAdviser(salon, me)
    if (!adviser) throw new Refusal('INVALID_PARAMS', '您当前还未分配顾问，请分配后再试')
    const kpi = parseTargets<PlanTargets>(body.kpi, ['cashKpi', 'serviceKpi', 'customerCountKpi', 'customerTimesKpi', 'newCustomerKpi'])
    const hasMoved = ({ customerId }: SavedPlanLine) => {
      const customer = salon.customers.get(Number(customerId))
      return !!customer && !seesCustomer(me, role, customer)
    }
    // Customers who have moved to another shop or employee since they were planned are left out, so that the rest of the plan can be
    // saved.
    const details = (body.details ?? []).filter(line => !hasMoved(line))
    const read = new Map(details.map(line => [Number(line.customerId), parsePlannedCustomer(call, key, line)]))
    const status = body.status === 'SUBMIT' ? 'SUBMIT' : 'NORMAL'

    const current = findCurrentPlan(salon, key)
    if (current && current.status !== 'NORMAL')
      throw new Refusal('PLAN_SUBMITTED', `${key.month}月的计划已${current.status === 'SUBMIT' ? '提交' : '通过'}，请刷新后重试`)

    const customers = [...read.values()].map(({ planned, ...each }): PlannedCustomer => ({
      ...each,
      line: planned && storeLine(salon, planned),
    }))
    const now = Date.now()
    const changed = { kpi, customers, status, adviserId: adviser.id, lastUpdateTs: now, createTs: now } satisfies Partial<StoredPlan>
    const plan = current
      ? Object.assign(current, changed)
      : plansOf(salon).add({ ...key, shopId: me.shopId!, departmentNo: me.departmentNo, ...changed })
    if (status === 'SUBMIT') {
      notifyStaff(backend, salon, adviser.id, {
        title: '目标审批',
        text: `${me.name}提交了${key.month}月的顾客六期管理表，请审批`,
        module: 'VI_MONTH_KPI',
        ext: { id: plan.id, userId: me.id, type: 'SECOND', year: key.year, month: key.month },
      })
    }
    announceChange('PLAN', me.shopId)
    return ok(null, { message: status === 'SUBMIT' ? '提交成功' : '保存成功' })
  })

  forStaff<typeof changePlanStatus>('PATCH /user/{merchantId}/second/user_month_kpi/:id', planDecision, call => {
    const { salon, me, role, id, body, announceChange } = call
    const plan = found(plansOf(salon).get(id))
    const status = (['FINALIZE', 'REFUSE', 'CANCEL'] as const).find(each => each === body.status)
    if (!status) throw new Refusal('INVALID_PARAMS', '不支持的操作')
    const isOwn = plan.userId === me.id
    const mayDecide = !isOwn && (plan.adviserId === me.id || ((role === 'SHOP' || role === 'MERCHANT') && seesShop(me, plan.shopId)))
    if (status === 'CANCEL' ? !isOwn : !mayDecide) throw new Refusal('AUTHORITY_FAIL', '您没有权限审批该计划')
    const refuseReason = String(body.refuseReason ?? '')
      .trim()
      .slice(0, 100)
    if (plan.status !== 'SUBMIT') throw new Refusal('PLAN_DECIDED', '该计划的状态已变更，请刷新后重试')
    if (new Date(plan.year, plan.month).getTime() <= Date.now()) throw new Refusal('PLAN_EXPIRED', '该计划已失效')
    if (status === 'REFUSE' && !refuseReason) throw new Refusal('INVALID_PARAMS', '内容不可为空！')

    Object.assign(plan, { status: status satisfies PlanStatus, lastUpdateTs: Date.now(), ...(status === 'REFUSE' && { refuseReason }) })
    if (status === 'FINALIZE') applyTargets(salon, plan)
    if (status !== 'CANCEL') {
      notifyStaff(backend, salon, plan.userId, {
        title: '目标审批',
        text: `${me.name}${decisions[status]}了您${plan.month}月的顾客六期管理表`,
        module: 'VI_MONTH_KPI',
        ext: { id: plan.id, userId: plan.userId, type: 'SECOND', year: plan.year, month: plan.month },
      })
    }
    announceChange('PLAN', plan.shopId)
    if (status === 'FINALIZE') announceChange('TARGET', plan.shopId)
    return ok(null, { message: '操作成功' })
  })

  forStaff<typeof savePlanLine>('POST /user/{merchantId}/second/user_month_kpi_detail', planLineChange, call => {
    const key = parseOwnPlanKey(call)
    const status = findCurrentPlan(call.salon, key)?.status
    if (status && status !== 'NORMAL')
      throw new Refusal('PLAN_SUBMITTED', `${key.month}月的计划已${status === 'SUBMIT' ? '提交' : '通过'}，请刷新后重试`)
    const { planned } = parsePlannedCustomer(call, key, call.body)
    if (!planned) throw new Refusal('INVALID_PARAMS', '请填写计划')
    storeLine(call.salon, planned)
    call.announceChange('PLAN', call.me.shopId)
    return ok(null, { message: '保存成功' })
  })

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
