import { planTextLimits, type LineTargets, type PlanItem, type SavedPlanLine } from '@/phase-plans/records/phase-plan'
import type { Id } from '@/core/wire'
import type { StaffCall } from '../api'
import { Refusal } from '../replies'
import { seesCustomer } from '../sign-in/roles'
import { type PlannedCustomer } from './month-plans'
import { lineKpis } from './plan-figures'
import type { PlanKey, StoredLine } from './plan-lines'
import { isWholeNumber } from './targets'

export function parseTargets<Targets extends object>(kpi: Partial<Targets> | undefined, names: readonly (keyof Targets)[]): Targets {
  const targets = names.map(name => [name, Number(kpi?.[name] ?? 0)])
  if (!targets.every(([, value]) => isWholeNumber(value))) throw new Refusal('INVALID_PARAMS', '目标必须是不小于0的数字，数量必须是整数')
  return Object.fromEntries(targets) as Targets
}

function parseItems(items: unknown): PlanItem[] {
  const given = (items ?? []) as PlanItem[]
  const isItem = ({ name, num, numPrice }: PlanItem) => !!name && isWholeNumber(num) && num > 0 && (numPrice ?? 0) >= 0
  if (!Array.isArray(given) || !given.every(isItem)) throw new Refusal('INVALID_PARAMS', '项目信息不完整，请刷新后重试')
  return given.map(({ isComplete: _, ...item }) => item)
}

export function refuseLongTexts({ purpose = '', helper = '', remark = '' }: { purpose?: string; helper?: string; remark?: string }) {
  const isTooLong =
    purpose.length > planTextLimits.purpose || helper.length > planTextLimits.helper || remark.length > planTextLimits.remark
  if (isTooLong) throw new Refusal('INVALID_PARAMS', '文字过长，请缩短后重试')
}

/**
 * Reads a customer of a plan from a request, without saving anything. `planned` is missing if the beautician hasn't planned anything for
 * the customer yet.
 */
export function parsePlannedCustomer(
  { salon, me, role }: Pick<StaffCall, 'salon' | 'me' | 'role'>,
  key: PlanKey,
  given: Partial<SavedPlanLine>,
): PlannedCustomer & { planned?: Omit<StoredLine, 'id'> } {
  const customer = salon.customers.get(Number(given.customerId))
  if (!customer || !seesCustomer(me, role, customer)) throw new Refusal('INVALID_PARAMS', '没有找到该顾客，请刷新后重试')
  const { purpose = '', helper = '', remark = '', viTags = [] } = given
  refuseLongTexts({ purpose, helper, remark })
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

/**
 * Returns the employee and the month of the plan that a request changes. Refuses the request if it isn't the user's own plan, or if the
 * month is over.
 */
export function parseOwnPlanKey({ me, body }: StaffCall<PlanKey & { shopId?: Id }>): PlanKey {
  const [userId, year, month] = [Number(body.userId), Number(body.year), Number(body.month)]
  if (userId !== me.id) throw new Refusal('AUTHORITY_FAIL', '只能制定自己的计划')
  if (!(year > 2000 && month >= 1 && month <= 12)) throw new Refusal('INVALID_PARAMS', '请选择月份')
  if (new Date(year, month).getTime() <= Date.now()) throw new Refusal('INVALID_PARAMS', '不能修改已过去的月份')
  return { userId, year, month }
}
