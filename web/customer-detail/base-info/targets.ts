import type { CustomerTarget, TargetItem } from '@/core/records/kpi'
import type { StaffUser } from '@/core/records/staff'
import type { Fen, Yuan } from '@/core/wire'

/** What a member of staff wants to reach with a customer this month, and how far she is. */
export interface Target {
  staff: string
  goal: Yuan
  reached: Fen
  /** Cut to two decimals: what isn't reached never reads 100. */
  percent: number
  isReached: boolean
  items: readonly TargetItem[]
}

export interface TargetGroup {
  name: '现金' | '消耗'
  targets: Target[]
}

function targetOf(staff: string, goal: Yuan | undefined, reached: Fen = 0, items?: readonly TargetItem[] | null): Target[] {
  if (!goal) return []
  // Goals are in yuan and what is reached in fen, so that their quotient is the percentage.
  const percent = Math.floor((reached * 100) / goal) / 100
  return [{ staff, goal, reached, percent, isReached: reached > goal * 100, items: items ?? [] }]
}

/** Cash and what is used up, each with those who have set themselves a target. */
export function targetGroups(rows: readonly CustomerTarget[], staff: readonly StaffUser[] = []): TargetGroup[] {
  const nameOf = ({ userId, positionNo }: CustomerTarget) =>
    staff.find(({ id, levels }) => id === userId && levels?.some(level => level.positionNo === positionNo))?.name ?? ''
  const groups: TargetGroup[] = [
    { name: '现金', targets: rows.flatMap(row => targetOf(nameOf(row), row.kpi, row.perf, row.ext)) },
    { name: '消耗', targets: rows.flatMap(row => targetOf(nameOf(row), row.consumeKpi, row.consumePerf, row.consumeExt)) },
  ]
  return groups.filter(({ targets }) => targets.length)
}
