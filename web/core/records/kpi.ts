import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'
import type { PositionNo } from './staff'

/** What a month and its last day have brought: fields such as `totalCash` and `todayCash`, all in hundredths, counts too. */
export type KpiTotals = Record<string, number | undefined>

/** What was planned or done of a target. */
export interface TargetItem {
  itemName: string
  itemType?: string
  num?: number
  isUnLimitTimes?: YesNo
  amount?: Fen
  createTs?: EpochMs
  /** Done, still to be done, missed, or done beyond the plan. */
  detailState?: 'FINISH' | 'TO_FINISH' | 'UN_FINISH' | 'SURPRISE'
}

/** What a member of staff wants to reach with one customer in a month, and has reached: cash, and what is used up. */
export interface CustomerTarget {
  userId: Id
  positionNo: PositionNo
  kpi?: Yuan
  perf?: Fen
  ext?: TargetItem[] | null
  consumeKpi?: Yuan
  consumePerf?: Fen
  consumeExt?: TargetItem[] | null
}
