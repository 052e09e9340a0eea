import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Hundredths, Id, ImagePath, YesNo, Yuan } from '../wire'
import { customer, type Customer } from './customer'
import type { PositionNo } from './staff'

export type KpiCode =
  | 'CASH' | 'CONSUME' | 'CARD' | 'CUSTOMER_COUNT' | 'CUSTOMER_TIMES' | 'CUSTOMER_DEVELOP' | 'CUSTOMER_HOLD'
  | 'PROPERTY_COUNT'

export interface RankingConfig {
  userRankingConfigs?: KpiRanking[] | null
  /** "Y" allows rankings of several shops: for advisers and beauticians (`enableUserCheck`), for shop owners (`enableManageCheck`). */
  enableAllRanking?: YesNo
  enableUserCheck?: YesNo
  enableManageCheck?: YesNo
}

export interface KpiRanking {
  kpiType: KpiCode
  enableRanking?: YesNo
  /** "Y" if advisers and beauticians are in the same ranking. */
  enableBlend?: YesNo
  enableHideValues?: YesNo
}

/** KPI figures of the current month and day, by names such as `totalCash` and `todayCash`. */
export type KpiTotals = Record<string, Hundredths | undefined>

/** A service or product that an employee planned to sell to a customer, or sold. */
export interface TargetItem {
  itemName: string
  itemType?: string
  num?: number
  isUnLimitTimes?: YesNo
  amount?: Fen
  createTs?: EpochMs
  /** "FINISH" if done as planned, "TO_FINISH" if still planned, "UN_FINISH" if missed, "SURPRISE" if done without a plan. */
  detailState?: 'FINISH' | 'TO_FINISH' | 'UN_FINISH' | 'SURPRISE'
}
const targetItem = shape<TargetItem>({ itemName: text }, {
  itemType: text, num: number, isUnLimitTimes: text, amount: number, createTs: time, detailState: text,
})

/** A monthly target for one customer, and the result: payments, and used services (`consume…`). */
export interface TargetResult {
  kpi?: Yuan
  perf?: Fen
  ext?: TargetItem[] | null
  remark?: string
  consumeKpi?: Yuan
  consumePerf?: Fen
  consumeExt?: TargetItem[] | null
  consumeRemark?: string
}
const targetResult = shape<TargetResult>({}, {
  kpi: number, perf: number, ext: list(targetItem), remark: text,
  consumeKpi: number, consumePerf: number, consumeExt: list(targetItem), consumeRemark: text,
})

export interface CustomerTarget extends TargetResult {
  userId: Id
  positionNo: PositionNo
}
export const customerTarget = shape<CustomerTarget, TargetResult>({ userId: number, positionNo: text }, {}, targetResult)

export interface TargetedCustomer extends TargetResult {
  customerId: Id
  customer?: Customer | null
}
const targetedCustomer = shape<TargetedCustomer, TargetResult>({ customerId: number }, { customer }, targetResult)

/** An employee's targets for customers in a month. `kpi` is the employee's cash target. */
export interface EmployeeTargets {
  userId: Id
  positionNo: PositionNo
  kpi?: Yuan
  data: TargetedCustomer[]
}
export const employeeTargets = shape<EmployeeTargets>({ userId: number, positionNo: text, data: list(targetedCustomer) }, { kpi: number })

/** An employee's targets for customers in a month, with the employee's own targets and results. */
export interface EmployeeTargetSummary extends EmployeeTargets {
  perf?: Fen
  consumeKpi?: Yuan
  consumePerf?: Fen
  detailKpiTotal?: Yuan
  detailConsumeKpiTotal?: Yuan
}
export const employeeTargetSummary = shape<EmployeeTargetSummary, EmployeeTargets>({}, {
  perf: number, consumeKpi: number, consumePerf: number, detailKpiTotal: number, detailConsumeKpiTotal: number,
}, employeeTargets)

/** An amount in yuan or a count, as text: "1280.5". Empty if the server doesn't know it. */
export type Figure = string
const figure = (value: unknown): Figure => (value === 'null' ? '' : text(value))

export interface KpiFigure {
  kpiType: KpiCode
  kpiTarget: Figure
  kpiValue: Figure
}
const kpiFigure = shape<KpiFigure>({ kpiType: text, kpiTarget: figure, kpiValue: figure }, {})

/** Target and result of a KPI on a day. A positive difference means that the target wasn't reached. */
export interface DayFigure extends KpiFigure {
  kpiCumulative: Figure
  kpiDayDifference: Figure
  kpiMonthDifference: Figure
}
const dayFigure = shape<DayFigure, KpiFigure>(
  { kpiCumulative: figure, kpiDayDifference: figure, kpiMonthDifference: figure }, {}, kpiFigure)

export interface EmployeeMonth {
  userId: Id
  userName: string
  avatar?: ImagePath
  position: PositionNo
  shopKpiVOList: KpiFigure[]
  /** Totals of the whole department. Only the first employee of each page has them. */
  shopKpiTotalVOList?: KpiFigure[]
}
export const employeeMonth = shape<EmployeeMonth>(
  { userId: number, userName: text, position: text, shopKpiVOList: list(kpiFigure) },
  { avatar: text, shopKpiTotalVOList: list(kpiFigure) },
)

/** Maps each KPI to the field of `EmployeeDay` that contains the employee's monthly target. */
export const targetFields = {
  CASH: 'cash',
  CONSUME: 'consume',
  CARD: 'card',
  CUSTOMER_COUNT: 'customerCount',
  CUSTOMER_TIMES: 'customerTimes',
  CUSTOMER_DEVELOP: 'customerDevelop',
  CUSTOMER_HOLD: 'customerHold',
  PROPERTY_COUNT: 'propertyCount',
} as const satisfies Record<KpiCode, string>

export interface EmployeeDay extends Record<(typeof targetFields)[KpiCode], Figure> {
  userId: Id
  positionNo: PositionNo
  /** Day of the month. `days` is the number of days in the month. */
  time: number
  days?: number
  userKpiVoList: DayFigure[]
}
export const employeeDay = shape<EmployeeDay>({
  userId: number, positionNo: text, time: number, userKpiVoList: list(dayFigure),
  cash: figure, consume: figure, card: figure, customerCount: figure, customerTimes: figure, customerDevelop: figure,
  customerHold: figure, propertyCount: figure,
}, { days: number })

/** An employee's target for a KPI. Without `kpiType`, the record only says that the employee belongs to the department. */
export interface SetTarget {
  id?: Id | null
  shopId?: Id
  year: number
  month: number
  userId: Id
  userName?: string
  userNo?: string
  departmentNo?: string
  positionNo: PositionNo
  kpiType?: KpiCode
  kpi?: Figure
}
export const setTarget = shape<SetTarget>({ year: number, month: number, userId: number, positionNo: text }, {
  id: number, shopId: number, userName: text, userNo: text, departmentNo: text, kpiType: text, kpi: figure,
})

export interface RankedEmployee {
  userId: Id
  shopId?: Id
  departmentNo?: string
  positionNo?: PositionNo
  levelNo?: string
  kpiCount?: Figure
}
export const rankedEmployee = shape<RankedEmployee>({ userId: number }, {
  shopId: number, departmentNo: text, positionNo: text, levelNo: text, kpiCount: figure,
})

/** The signed-in user's place in a ranking. `userId` is missing if the user isn't part of the ranking. */
export interface OwnRank extends Partial<RankedEmployee> {
  rank?: string
}
export const ownRank = shape<OwnRank>({}, {
  userId: number, shopId: number, departmentNo: text, positionNo: text, levelNo: text, kpiCount: figure, rank: text,
})
