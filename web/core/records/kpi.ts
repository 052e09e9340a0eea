import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'
import type { PositionNo } from './staff'

export type KpiCode =
  | 'CASH' | 'CONSUME' | 'CARD' | 'CUSTOMER_COUNT' | 'CUSTOMER_TIMES' | 'CUSTOMER_DEVELOP' | 'CUSTOMER_HOLD'
  | 'PROPERTY_COUNT'

/** How the merchant ranks its employees. */
export interface RankingConfig {
  userRankingConfigs?: KpiRanking[] | null
  /** Whether a ranking may include several shops, and who may switch to all: advisers and beauticians, shop owners. */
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

/** The figures of this month and today, such as `totalCash` and `todayCash`; all in hundredths, also counts. */
export type KpiTotals = Record<string, number | undefined>

/** Something planned or done for a target. */
export interface TargetItem {
  itemName: string
  itemType?: string
  num?: number
  isUnLimitTimes?: YesNo
  amount?: Fen
  createTs?: EpochMs
  /** Done as planned, still to do, missed, or done without a plan. */
  detailState?: 'FINISH' | 'TO_FINISH' | 'UN_FINISH' | 'SURPRISE'
}
const targetItem = shape<TargetItem>({ itemName: text }, {
  itemType: text, num: number, isUnLimitTimes: text, amount: number, createTs: time, detailState: text,
})

/** An employee's monthly target for one customer, and the result: payments, and services used. */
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
export const customerTarget = shape<CustomerTarget>({ userId: number, positionNo: text }, {
  kpi: number, perf: number, ext: list(targetItem), consumeKpi: number, consumePerf: number, consumeExt: list(targetItem),
})
