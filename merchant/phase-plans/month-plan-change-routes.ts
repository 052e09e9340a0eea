/*
 * Handles the changes to monthly plans: an employee saves or submits a plan, someone entitled
 * approves or refuses it, and its owner can withdraw it. A plan is a NORMAL draft until it is
 * submitted, and only a submitted plan can be decided. Single lines can also be saved on their own
 * while the plan is still open. Handlers check everything they can refuse before they store, then
 * notify the people concerned and announce the change to the shop.
 */
import type { changePlanStatus, saveMonthPlan, savePlanLine } from '@/phase-plans/calls/phase-plans'
import {
  monthPlanChange,
  planDecision,
  planLineChange,
  planTextLimits,
  type PlanStatus,
  type PlanTargets,
  type SavedPlanLine,
} from '@/phase-plans/records/phase-plan'
import type { Routes } from '../api'
import { notifyStaff } from '../notifications/notify-staff'
import { found, ok, Refusal } from '../replies'
import { seesCustomer, seesShop } from '../sign-in/roles'
import { applyTargets, findAdviser, findCurrentPlan, plansOf, type PlannedCustomer, type StoredPlan } from './month-plans'
import { storeLine } from './plan-lines'
import { parseOwnPlanKey, parsePlannedCustomer, parseTargets } from './plan-requests'

/**
 * Lets a change pass if there is no plan yet or if it is still a draft.
 */
function refuseSubmitted(plan: StoredPlan | undefined) {
  if (!plan || plan.status === 'NORMAL') return
  throw new Refusal('PLAN_SUBMITTED', `${plan.month}月的计划已${plan.status === 'SUBMIT' ? '提交' : '通过'}，请刷新后重试`)
}

const decisions = { FINALIZE: '通过', REFUSE: '拒绝' } as const

export const monthPlanChangeRoutes: Routes = ({ forStaff }, backend) => {
  forStaff<typeof saveMonthPlan>('POST /user/{merchantId}/second/user_month_kpi', monthPlanChange, call => {
    const { salon, me, role, body, announceChange } = call
    const key = parseOwnPlanKey(call)
    const adviser = findAdviser(salon, me)
    if (!adviser) throw new Refusal('INVALID_PARAMS', '您当前还未分配顾问，请分配后再试')
    const kpi = parseTargets<PlanTargets>(body.kpi, ['cashKpi', 'serviceKpi', 'customerCountKpi', 'customerTimesKpi', 'newCustomerKpi'])
    // A customer who can't be found doesn't count as moved, so that line is kept and goes on to be
    // parsed.
    const hasMoved = ({ customerId }: SavedPlanLine) => {
      const customer = salon.customers.get(Number(customerId))
      return !!customer && !seesCustomer(me, role, customer)
    }
    // Customers who have moved to another shop or employee since they were planned are left out, so that the rest of the plan can be
    // saved.
    const details = (body.details ?? []).filter(line => !hasMoved(line))
    // Keyed by customer, so that a customer who is sent twice is planned once, with the last line.
    const read = new Map(details.map(line => [Number(line.customerId), parsePlannedCustomer(call, key, line)]))
    // Any status other than SUBMIT saves a draft.
    const status = body.status === 'SUBMIT' ? 'SUBMIT' : 'NORMAL'

    const current = findCurrentPlan(salon, key)
    // Must come before the lines are stored, or a refused request would already have changed the
    // lines of a submitted plan.
    refuseSubmitted(current)

    // A customer without planned content stays in the plan, but without a line.
    const customers = [...read.values()].map(({ planned, ...each }): PlannedCustomer => ({
      ...each,
      line: planned && storeLine(salon, planned),
    }))
    const now = Date.now()
    const changed = { kpi, customers, status, adviserId: adviser.id, lastUpdateTs: now, createTs: now } satisfies Partial<StoredPlan>
    // An existing draft is changed in place and keeps its id, which the notification refers to.
    // `createTs` is renewed with each save.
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
    // Nobody decides on their own plan, whatever their role. Apart from the plan's adviser, only
    // the SHOP and MERCHANT roles may decide, and only for a shop they can see.
    const mayDecide = !isOwn && (plan.adviserId === me.id || ((role === 'SHOP' || role === 'MERCHANT') && seesShop(me, plan.shopId)))
    if (status === 'CANCEL' ? !isOwn : !mayDecide) throw new Refusal('AUTHORITY_FAIL', '您没有权限审批该计划')
    const refuseReason = String(body.refuseReason ?? '')
      .trim()
      .slice(0, planTextLimits.refuseReason)
    // A second decision fails here, for example when adviser and shop answer the same plan one
    // after the other.
    if (plan.status !== 'SUBMIT') throw new Refusal('PLAN_DECIDED', '该计划的状态已变更，请刷新后重试')
    // `plan.month` counts from 1 but `Date` counts from 0, so this is the start of the following
    // month: month 5 gives 1 June, and month 12 gives 1 January of the next year. A plan can be
    // decided until its month is over.
    if (new Date(plan.year, plan.month).getTime() <= Date.now()) throw new Refusal('PLAN_EXPIRED', '该计划已失效')
    if (status === 'REFUSE' && !refuseReason) throw new Refusal('INVALID_PARAMS', '内容不可为空！')

    Object.assign(plan, { status: status satisfies PlanStatus, lastUpdateTs: Date.now(), ...(status === 'REFUSE' && { refuseReason }) })
    if (status === 'FINALIZE') applyTargets(salon, plan)
    // Withdrawing is done by the owner, who needs no message about it.
    if (status !== 'CANCEL') {
      notifyStaff(backend, salon, plan.userId, {
        title: '目标审批',
        text: `${me.name}${decisions[status]}了您${plan.month}月的顾客六期管理表`,
        module: 'VI_MONTH_KPI',
        ext: { id: plan.id, userId: plan.userId, type: 'SECOND', year: plan.year, month: plan.month },
      })
    }
    announceChange('PLAN', plan.shopId)
    // Only an approval applies the plan's targets, so only then do views of targets have to be
    // updated.
    if (status === 'FINALIZE') announceChange('TARGET', plan.shopId)
    return ok(null, { message: '操作成功' })
  })

  forStaff<typeof savePlanLine>('POST /user/{merchantId}/second/user_month_kpi_detail', planLineChange, call => {
    const key = parseOwnPlanKey(call)
    // Stores the line without creating or changing a plan, so it also works before the first save
    // of the month.
    refuseSubmitted(findCurrentPlan(call.salon, key))
    const { planned } = parsePlannedCustomer(call, key, call.body)
    if (!planned) throw new Refusal('INVALID_PARAMS', '请填写计划')
    storeLine(call.salon, planned)
    call.announceChange('PLAN', call.me.shopId)
    return ok(null, { message: '保存成功' })
  })
}
