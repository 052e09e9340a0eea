import type { CustomerTarget, TargetItem } from '@/core/records/kpi'
import type { StaffUser } from '@/core/records/staff'
import type { Fen, Yuan } from '@/core/wire'
import { cutPercent } from '@/salon/kpi/completion'

/** An employee's target for a customer in this month, and what has been reached so far. */
export interface Target {
  staff: string
  goal: Yuan
  reached?: Fen
  /** Percentage with two decimals. It is rounded down, so that 99.996% doesn't appear as 100%. */
  percent: number
  /** Whether the result is higher than the goal. A result of exactly 100% doesn't count yet. */
  isReached: boolean
  items: readonly TargetItem[]
}

export interface TargetGroup {
  name: '现金' | '消耗'
  targets: Target[]
}

function toTargets(staff: string, goal: Yuan | undefined, reached?: Fen, items?: readonly TargetItem[] | null): Target[] {
  if (!goal) return []
  const percent = cutPercent(reached, goal)
  return [{ staff, goal, reached, percent, isReached: !!reached && reached > goal * 100, items: items ?? [] }]
}

export function groupTargets(rows: readonly CustomerTarget[], staff: readonly StaffUser[] = []): TargetGroup[] {
  const nameOf = ({ userId, positionNo }: CustomerTarget) =>
    staff.find(({ id, levels }) => id === userId && levels?.some(level => level.positionNo === positionNo))?.name ?? ''
  const groups: TargetGroup[] = [
    { name: '现金', targets: rows.flatMap(row => toTargets(nameOf(row), row.kpi, row.perf, row.ext)) },
    { name: '消耗', targets: rows.flatMap(row => toTargets(nameOf(row), row.consumeKpi, row.consumePerf, row.consumeExt)) },
  ]
  return groups.filter(({ targets }) => targets.length)
}
