import { getNow } from '@/core/format/clock'
import { monthOf, monthsBetween } from '@/core/format/month'
import type { MonthPlan } from '../../records/phase-plan'
import type { EpochMs } from '@/core/wire'

const states = {
  SUBMIT: { name: '待审批', tone: 'warn' },
  FINALIZE: { name: '已通过', tone: 'ok' },
  REFUSE: { name: '已拒绝', tone: 'bad' },
  CANCEL: { name: '已撤销', tone: undefined },
  DELETED: { name: '已删除', tone: undefined },
} as const

export function describeState({ status, year, month }: Pick<MonthPlan, 'status' | 'year' | 'month'>, now: EpochMs) {
  const isWaiting = status === 'SUBMIT'
  if (isWaiting && monthsBetween({ year, month }, monthOf(now)) > 0) return { name: '已失效', tone: undefined, isWaiting: false }
  const code = (Object.keys(states) as (keyof typeof states)[]).find(each => status.startsWith(each))
  return code ? { ...states[code], isWaiting } : { name: '', tone: undefined, isWaiting }
}

export const isWaitingPlan = (plan: Pick<MonthPlan, 'status' | 'year' | 'month'>) => describeState(plan, getNow()).isWaiting
