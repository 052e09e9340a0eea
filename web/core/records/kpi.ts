import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'
import type { PositionNo } from './staff'

export type KpiCode =
  | 'CASH' | 'CONSUME' | 'CARD' | 'CUSTOMER_COUNT' | 'CUSTOMER_TIMES' | 'CUSTOMER_DEVELOP' | 'CUSTOMER_HOLD'
  | 'PROPERTY_COUNT'

/** How the merchant ranks its staff. */
export interface RankingConfig {
  userRankingConfigs?: KpiRanking[] | null
  /** Whether a ranking may cover several shops, and who may switch to all: advisers and beauticians, shop owners. */
  enableAllRanking?: YesNo
  enableUserCheck?: YesNo
  enableManageCheck?: YesNo
}

export interface KpiRanking {
  kpiType: KpiCode
  enableRanking?: YesNo
  /** "Y" ranks all positions together. */
  enableBlend?: YesNo
  /** "Y" hides the figures and shows only the order. */
  enableHideValues?: YesNo
}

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
