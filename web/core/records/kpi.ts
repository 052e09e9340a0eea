import { list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'
import { customer, type Customer } from './customer'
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

/** A monthly target for one customer, and the result: payments, and services used. */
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

/** An employee's target for one customer. */
export interface CustomerTarget extends TargetResult {
  userId: Id
  positionNo: PositionNo
}
export const customerTarget = shape<CustomerTarget, TargetResult>({ userId: number, positionNo: text }, {}, targetResult)

/** One of the customers an employee has a target for. */
export interface TargetedCustomer extends TargetResult {
  customerId: Id
  customer?: Customer | null
}
const targetedCustomer = shape<TargetedCustomer, TargetResult>({ customerId: number }, { customer }, targetResult)

/** An employee's targets for customers, and the cash target of the month. */
export interface EmployeeTargets {
  userId: Id
  positionNo: PositionNo
  kpi?: Yuan
  data: TargetedCustomer[]
}
export const employeeTargets = shape<EmployeeTargets>({ userId: number, positionNo: text, data: list(targetedCustomer) }, { kpi: number })

/** One employee's targets for customers, with the targets and results of the month. */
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

/** An amount in yuan or a count, with the digits the server sent: "1280.5". Empty if there is none. */
export type Figure = string
export const figure = (value: unknown): Figure => (value === 'null' ? '' : text(value))

/** The target and the result of a month. */
export interface KpiFigure {
  kpiType: KpiCode
  kpiTarget: Figure
  kpiValue: Figure
}
const kpiFigure = shape<KpiFigure>({ kpiType: text, kpiTarget: figure, kpiValue: figure }, {})

/** The target and the result of a day. Differences are positive if the target isn't reached. */
export interface DayFigure extends KpiFigure {
  /** The result from the start of the month to this day. */
  kpiCumulative: Figure
  kpiDayDifference: Figure
  kpiMonthDifference: Figure
}
const dayFigure = shape<DayFigure, KpiFigure>(
  { kpiCumulative: figure, kpiDayDifference: figure, kpiMonthDifference: figure }, {}, kpiFigure)

/** An employee's figures of a month. */
export interface EmployeeMonth {
  userId: Id
  userName: string
  avatar?: string
  position: PositionNo
  shopKpiVOList: KpiFigure[]
  /** The totals of the department; only in the first row of a page. */
  shopKpiTotalVOList?: KpiFigure[]
}
export const employeeMonth = shape<EmployeeMonth>(
  { userId: number, userName: text, position: text, shopKpiVOList: list(kpiFigure) },
  { avatar: text, shopKpiTotalVOList: list(kpiFigure) },
)

/** The field with an employee's monthly target of each KPI. */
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

/** An employee's figures of a day, and the targets of the month. */
export interface EmployeeDay extends Record<(typeof targetFields)[KpiCode], Figure> {
  userId: Id
  positionNo: PositionNo
  /** The day of the month, and the length of the month. */
  time: number
  days?: number
  /** Empty for days to come. */
  userKpiVoList: DayFigure[]
}
export const employeeDay = shape<EmployeeDay>({
  userId: number, positionNo: text, time: number, userKpiVoList: list(dayFigure),
  cash: figure, consume: figure, card: figure, customerCount: figure, customerTimes: figure, customerDevelop: figure,
  customerHold: figure, propertyCount: figure,
}, { days: number })

/** An employee's target of a month, in yuan or as a count. Without a type it only names the employee. */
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

/** An employee's place in a ranking. */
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

/** The user's own place. Without `userId` the user isn't ranked. */
export interface OwnRank extends Partial<RankedEmployee> {
  rank?: string
}
export const ownRank = shape<OwnRank>({}, {
  userId: number, shopId: number, departmentNo: text, positionNo: text, levelNo: text, kpiCount: figure, rank: text,
})
