import type {
  changePlanStatus, getCustomerResults, getMonthPlan, getMonthPlanPage, getMonthPlans, getPlannedCustomers, saveMonthPlan, SavedPlanLine, savePlanLine,
} from '@/core/calls/phase-plans'
import type { CustomerResult, LineTargets, MonthPlan, PlanItem, PlanLine, PlanStatus, PlanTargets } from '@/core/records/phase-plan'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { keywordFilter } from '../keyword'
import { notifyStaff } from '../notify-staff'
import { found, ok, page, Refusal } from '../replies'
import type { Bill, Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { listOf } from '../scope'
import { seesShop } from '../sign-in/roles'
import { billsOfMonth, readScope, type ReadScope } from '../targets/employees'
import { findDone, markDone } from './customer-results'
import {
  applyTargets, compare, comparePlan, findAdviser, findCurrentPlan, findRefusedPlan, measurePlan, plansOf, targetsOf, type PlannedCustomer,
  type StoredPlan,
} from './month-plans'
import { findLines, storeLine, type PlanKey, type StoredLine } from './plan-lines'

type Caller = Pick<StaffCall, 'salon' | 'me' | 'role'>

/** Whether the user may see an employee's plans: their own, those of the adviser's group, or those of the manager's shops. */
function seesPlansOf({ me, role }: Caller, staff: Staff) {
  if (staff.id === me.id) return true
  if (role === 'SECOND' || !seesShop(me, staff.shopId)) return false
  return role !== 'FIRST' || (!!me.groupNo && staff.groupSubNo === me.groupNo)
}

function findOwner(call: Caller, userId: unknown): Staff {
  const staff = call.salon.staff.get(Number(userId))
  if (!staff || !seesPlansOf(call, staff)) throw new Refusal('AUTHORITY_FAIL', '您没有查看该员工计划的权限')
  return staff
}

const lineKpis = ['customerTimesKpi', 'cashKpi', 'serviceKpi'] as const

const describeLine = ({ id, ext, serviceExt, purpose, helper, remark }: StoredLine) => ({ id, ext, serviceExt, purpose, helper, remark })

/** Adds the customers' results to the lines of a plan. `bills` are those of the month. */
function toLines(salon: Salon, customers: PlannedCustomer[], bills: Bill[], scope: ReadScope, userId: Id): PlanLine[] {
  const byCustomer = new Map<Id, Bill[]>()
  for (const bill of bills) byCustomer.set(bill.customerId, [...(byCustomer.get(bill.customerId) ?? []), bill])
  return customers.map(({ customerId, viTags, line }) => {
    const own = byCustomer.get(customerId) ?? []
    const done = findDone(own, { ...scope, customerId, userId })
    const isUse = ({ extType }: CustomerResult) => extType === 'CONSUME'
    return {
      customerId,
      customer: salon.customers.get(customerId),
      viTags,
      ...compare(lineKpis, line?.kpi, measurePlan(own, { ...scope, userIds: [userId] })),
      ...(line && describeLine(line)),
      ...(line && { ext: markDone(line.ext, done.filter(each => !isUse(each))), serviceExt: markDone(line.serviceExt, done.filter(isUse)) }),
    }
  })
}

const headOf = ({ id, year, month, shopId, departmentNo, userId, adviserId, status, refuseReason, createTs, lastUpdateTs }: StoredPlan): MonthPlan =>
  ({ id, year, month, shopId, departmentNo, userId, type: 'SECOND', adviserId, status, refuseReason, createTs, lastUpdateTs })

/** Describes a plan with these of its customers. */
function describePlan(salon: Salon, plan: StoredPlan, scope: ReadScope, customers: PlannedCustomer[]): MonthPlan {
  const bills = billsOfMonth(salon, scope)
  const results = measurePlan(bills, { ...scope, userIds: [plan.userId] })
  return { ...headOf(plan), ...comparePlan(targetsOf(salon, plan), results), details: toLines(salon, customers, bills, scope, plan.userId) }
}

function findPlan(call: StaffCall<unknown>) {
  const { salon } = call
  const query = call.query as Record<string, string | undefined>
  const scope = readScope(call.me, query)
  const owner = findOwner(call, query.userId)
  const key: PlanKey = { userId: owner.id, year: scope.year, month: scope.month }
  const requested = query.id ? plansOf(salon).get(Number(query.id)) : undefined
  if (requested && requested.userId !== owner.id) throw new Refusal('AUTHORITY_FAIL', '您没有查看该计划的权限')
  const plan = requested ?? (query.status === 'REFUSE' ? findRefusedPlan(salon, key) : findCurrentPlan(salon, key))
  // A notification names the plan, but not always its month.
  return { plan, key, scope: plan ? { ...readScope(call.me, { shopId: String(plan.shopId), year: String(plan.year), month: String(plan.month) }) } : scope }
}

/** The plan with all of its customers, or with a page of those that match. */
function answerPlan(call: StaffCall<unknown>) {
  const { plan, scope } = findPlan(call)
  if (!plan) return ok(null)
  const { viTag, queryParam, pageSize } = call.query as Record<string, string | undefined>
  const phases = listOf(viTag)
  const isFound = queryParam ? keywordFilter(queryParam) : () => true
  const customers = plan.customers.filter(({ customerId, viTags }) =>
    (!phases.length || viTags.some(code => phases.includes(code))) && isFound(call.salon.customers.get(customerId)!))
  const { content, count } = pageSize ? page(customers, call.query) : ok(customers, { count: customers.length })
  return ok(describePlan(call.salon, plan, scope, content), { count })
}

/** The lines that the employee has saved, before or after the plan was submitted. */
function answerSavedLines(call: StaffCall<unknown>) {
  const { salon } = call
  const lines = [...findLines(salon, findPlan(call).key).values()]
  // Unlike the lines of a plan they have their targets in `kpi`.
  return ok(lines.map(line => ({ ...describeLine(line), customerId: line.customerId, viTags: line.viTags, customer: salon.customers.get(line.customerId), kpi: line.kpi })))
}

const isCount = (value: unknown): value is number => Number.isInteger(value) && (value as number) >= 0

function readTargets<Targets extends object>(kpi: Partial<Targets> | undefined, names: readonly (keyof Targets)[]): Targets {
  const targets = names.map(name => [name, Number(kpi?.[name] ?? 0)])
  if (!targets.every(([, value]) => isCount(value))) throw new Refusal('INVALID_PARAMS', '目标必须是不小于0的数字，数量必须是整数')
  return Object.fromEntries(targets) as Targets
}

function readItems(items: unknown): PlanItem[] {
  const given = (items ?? []) as PlanItem[]
  const isItem = ({ name, num, numPrice }: PlanItem) => !!name && isCount(num) && num > 0 && (numPrice ?? 0) >= 0
  if (!Array.isArray(given) || !given.every(isItem)) throw new Refusal('INVALID_PARAMS', '项目信息不完整，请刷新后重试')
  return given.map(({ isComplete: _, ...item }) => item)
}

/** Reads what is planned for a customer of the employee's shop. */
function readLine({ salon, me }: Caller, key: PlanKey, given: Partial<SavedPlanLine>): PlannedCustomer & { planned?: Omit<StoredLine, 'id'> } {
  const customer = salon.customers.get(Number(given.customerId))
  if (!customer || customer.shopId !== me.shopId) throw new Refusal('INVALID_PARAMS', '没有找到该顾客，请刷新后重试')
  const { purpose = '', helper = '', remark = '', viTags = [] } = given
  if (purpose.length > 200 || helper.length > 100 || remark.length > 100) throw new Refusal('INVALID_PARAMS', '文字过长，请缩短后重试')
  const planned = given.kpi && {
    ...key, customerId: customer.id, viTags, kpi: readTargets<LineTargets>(given.kpi, lineKpis), ext: readItems(given.ext),
    serviceExt: readItems(given.serviceExt), purpose, helper, remark,
  }
  return { customerId: customer.id, viTags, planned }
}

/** Checks whether the signed-in beautician may change the plan of this month. */
function readOwnMonth({ me, body }: StaffCall<PlanKey & { shopId?: Id }>): PlanKey {
  const [userId, year, month] = [body.userId, body.year, body.month].map(Number)
  if (userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能制定自己的计划')
  if (!(year > 2000 && month >= 1 && month <= 12)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  if (new Date(year, month).getTime() <= Date.now()) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
  return { userId, year, month }
}

/** Texts that differ if two plans differ. A plan that is submitted again after a lost response is the same. */
const contentOf = ({ kpi, customers }: Pick<StoredPlan, 'kpi' | 'customers'>) =>
  JSON.stringify([kpi, customers.map(({ customerId, line }) => [customerId, line?.kpi, line?.ext.length, line?.serviceExt.length])])

const decisions = { FINALIZE: '通过', REFUSE: '拒绝' } as const

/** Beauticians' monthly plans for their customers. */
export const monthPlanRoutes: Routes = ({ forStaff }, backend) => {
  forStaff<typeof getMonthPlans>('GET /user/{merchantId}/second/user_month_kpi', call => {
    const { salon, me, query } = call
    const scope = readScope(me, query)
    const bills = billsOfMonth(salon, { ...scope, departmentNo: undefined })
    const beauticians = salon.staff.where(staff => staff.shopId === scope.shopId && staff.status === 'NORMAL' && !!staff.groupSubNo
      && seesPlansOf(call, staff)
      && (!scope.departmentNo || staff.departmentNo === scope.departmentNo)
      && (!Number(query.userId) || staff.id === Number(query.userId)))
    const { content, count } = page(beauticians, query)
    return ok(content.map(({ id: userId, shopId, departmentNo }) => {
      const { year, month } = scope
      const current = findCurrentPlan(salon, { userId, year, month })
      // The figures of a plan count once it is approved.
      const targets = current?.status === 'FINALIZE' ? targetsOf(salon, current) : undefined
      return {
        id: current?.id, userId, shopId: shopId!, departmentNo, year, month, type: 'SECOND', status: current?.status,
        ...comparePlan(targets, measurePlan(bills, { ...scope, userIds: [userId] })),
      }
    }), { count })
  })

  forStaff<typeof getMonthPlan | typeof getMonthPlanPage | typeof getPlannedCustomers>(
    'GET /user/{merchantId}/second/user_month_kpi_detail',
    call => ((call.query as Record<string, string>).optType === 'getTargetCustomerId' ? answerSavedLines(call) : answerPlan(call)) as never)

  forStaff<typeof saveMonthPlan>('POST /user/{merchantId}/second/user_month_kpi', call => {
    const { salon, me, body, announceChange } = call
    const key = readOwnMonth(call)
    const adviser = findAdviser(salon, me)
    if (!adviser) throw new Refusal('INVALID_PARAMS', '您当前还未分配顾问，请分配后再试')
    const kpi = readTargets<PlanTargets>(body.kpi, ['cashKpi', 'serviceKpi', 'customerCountKpi', 'customerTimesKpi', 'newCustomerKpi'])
    const hasMoved = ({ customerId }: SavedPlanLine) => {
      const customer = salon.customers.get(Number(customerId))
      return !!customer && customer.shopId !== me.shopId
    }
    // Customers who have moved to another shop since they were planned are left out, so that the rest of the plan can be saved.
    const details = (body.details ?? []).filter(line => !hasMoved(line))
    const read = new Map(details.map(line => [Number(line.customerId), readLine(call, key, line)]))
    const status = body.status === 'SUBMIT' ? 'SUBMIT' : 'NORMAL'

    const current = findCurrentPlan(salon, key)
    if (current && current.status !== 'NORMAL') {
      const sent = { kpi, customers: [...read.values()].map(({ planned, ...each }) => ({ ...each, line: planned && { ...planned, id: 0 } })) }
      if (status === 'SUBMIT' && current.status === 'SUBMIT' && contentOf(sent) === contentOf(current)) return ok(null, { message: '提交成功' })
      throw new Refusal('PLAN_SUBMITTED', `${key.month}月的计划已${current.status === 'SUBMIT' ? '提交' : '通过'}，请刷新后重试`)
    }

    const customers = [...read.values()].map(({ planned, ...each }): PlannedCustomer => ({ ...each, line: planned && storeLine(salon, planned) }))
    const now = Date.now()
    const changed = { kpi, customers, status, adviserId: adviser.id, lastUpdateTs: now, createTs: now } satisfies Partial<StoredPlan>
    const plan = current ? Object.assign(current, changed)
      : plansOf(salon).add({ ...key, shopId: me.shopId!, departmentNo: me.departmentNo, ...changed })
    if (status === 'SUBMIT') {
      notifyStaff(backend, salon, adviser.id, {
        title: '目标审批', text: `${me.name}提交了${key.month}月的顾客六期管理表，请审批`, module: 'VI_MONTH_KPI',
        ext: { id: plan.id, userId: me.id, type: 'SECOND', year: key.year, month: key.month },
      })
    }
    announceChange('PLAN', me.shopId)
    return ok(null, { message: status === 'SUBMIT' ? '提交成功' : '保存成功' })
  })

  forStaff<typeof changePlanStatus>('PATCH /user/{merchantId}/second/user_month_kpi/:id', call => {
    const { salon, me, role, id, body, announceChange } = call
    const plan = found(plansOf(salon).get(id))
    const status = (['FINALIZE', 'REFUSE', 'CANCEL'] as const).find(each => each === body.status)
    if (!status) throw new Refusal('INVALID_PARAMS', '不支持的操作')
    const isOwn = plan.userId === me.id
    const mayDecide = !isOwn && (plan.adviserId === me.id || ((role === 'SHOP' || role === 'MERCHANT') && seesShop(me, plan.shopId)))
    if (status === 'CANCEL' ? !isOwn : !mayDecide) throw new Refusal('AUTHORITY_FAIL', '您没有权限审批该计划')
    // The same decision again: its first response was lost.
    if (plan.status === status) return ok(null, { message: '操作成功' })
    if (plan.status !== 'SUBMIT') throw new Refusal('PLAN_DECIDED', '该计划的状态已变更，请刷新后重试')
    if (new Date(plan.year, plan.month).getTime() <= Date.now()) throw new Refusal('PLAN_EXPIRED', '该计划已失效')
    const refuseReason = String(body.refuseReason ?? '').trim()
    if (status === 'REFUSE' && !refuseReason) throw new Refusal('INVALID_PARAMS', '内容不可为空！')

    Object.assign(plan, { status: status satisfies PlanStatus, lastUpdateTs: Date.now(), ...(status === 'REFUSE' && { refuseReason: refuseReason.slice(0, 100) }) })
    if (status === 'FINALIZE') applyTargets(salon, plan)
    if (status !== 'CANCEL') {
      notifyStaff(backend, salon, plan.userId, {
        title: '目标审批', text: `${me.name}${decisions[status]}了您${plan.month}月的顾客六期管理表`, module: 'VI_MONTH_KPI',
        ext: { id: plan.id, userId: plan.userId, type: 'SECOND', year: plan.year, month: plan.month },
      })
    }
    announceChange('PLAN', plan.shopId)
    if (status === 'FINALIZE') announceChange('TARGET', plan.shopId)
    return ok(null, { message: '操作成功' })
  })

  forStaff<typeof savePlanLine>('POST /user/{merchantId}/second/user_month_kpi_detail', call => {
    const key = readOwnMonth(call)
    const status = findCurrentPlan(call.salon, key)?.status
    if (status && status !== 'NORMAL') throw new Refusal('PLAN_SUBMITTED', `${key.month}月的计划已${status === 'SUBMIT' ? '提交' : '通过'}，请刷新后重试`)
    const { planned } = readLine(call, key, call.body)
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
    const results: CustomerResult[] = findDone(salon.bills.toJSON(), { customerId: customer.id, from, until, shopId, userId: Number(query.userId) || undefined })
    return ok(results)
  })
}
