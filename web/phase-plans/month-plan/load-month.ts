import { getMonthPlan, getPlannedCustomers, type PlanKey } from '../calls/phase-plans'
import { getNow } from '@/core/format/clock'
import { monthOf, monthsBetween, type Month } from '@/core/format/month'
import type { MonthPlan, PlanLine } from '../records/phase-plan'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { hasPlan } from '../shared/plan-lines'

/** A beautician's month: submitted (`plan` is set), over without a plan (`isOver`), or still being planned. */
export interface PlannedMonth {
  month: Month
  plan?: MonthPlan
  isOver?: boolean
  /** The plan that the beautician continues: a saved, a refused or a withdrawn one. */
  draft?: MonthPlan
  /** What has been planned so far for each customer. Empty if there is a `plan`, if the month is over, and for an approving adviser. */
  lines: PlanLine[]
  /** Whether the beautician continues a refused or withdrawn plan, or has saved plans for customers. Otherwise, the plan counts as new. */
  isContinued?: boolean
}

const isRefused = (plan: MonthPlan | null): plan is MonthPlan => !!plan?.status.startsWith('REFUSE')

/**
 * Combines the customers' plans in an earlier version of the month's plan with those that were saved one by one. If a customer has both,
 * uses the saved one, which is newer.
 */
function mergeLines(earlier: readonly PlanLine[], saved: readonly PlanLine[]): PlanLine[] {
  const byId = new Map(earlier.filter(hasPlan).map(line => [line.customerId, line]))
  for (const line of saved) byId.set(line.customerId, line)
  return [...byId.values()]
}

/**
 * Loads a beautician's submitted plan of a month, or the submitted plan with the id `planId`. If there is none, returns the newest draft:
 * the saved plan, a refused one, or `withdrawn`, which the user has just withdrawn and the server no longer returns.
 */
export async function loadMonth(key: PlanKey, options: { planId?: Id; isApproval: boolean; withdrawn?: MonthPlan }): Promise<PlannedMonth> {
  const { year, month } = key
  const query = { ...key, type: 'SECOND' as const }
  const reply = await getMonthPlan({ ...query, id: options.planId })
  const plan = contentOf(reply)
  const state = { month: { year, month }, lines: [] }
  if (plan && plan.status !== 'NORMAL') return { ...state, plan }
  if (options.isApproval) return state
  if (monthsBetween({ year, month }, monthOf(reply.timestamp ?? getNow())) > 0) return { ...state, isOver: true }

  const [refused, saved] = await Promise.all([
    getMonthPlan({ ...query, status: 'REFUSE' }).then(contentOf),
    getPlannedCustomers({ shopId: key.shopId, userId: key.userId, year, month }).then(contentOf),
  ])
  const decided = [isRefused(refused) ? refused : undefined, options.withdrawn]
  const [latest] = [plan, ...decided].filter(each => !!each).sort((one, other) => (other.lastUpdateTs ?? 0) - (one.lastUpdateTs ?? 0))
  // If the latest plan is an unsubmitted draft, `saved` already contains its customers.
  const earlier = latest === plan ? undefined : latest
  return {
    ...state,
    draft: latest,
    lines: mergeLines(earlier?.details ?? [], saved),
    isContinued: !!earlier || saved.length > 0,
  }
}
