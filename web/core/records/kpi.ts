import {
  asSent,
  code,
  fen,
  id,
  list,
  needed,
  nullable,
  number,
  optional,
  shape,
  text,
  time,
  yesNo,
  yuan,
  type RecordOf,
} from '../request/shape'
import type { Hundredths } from '../wire'
import { customer, type Customer } from './customer'
import type { PositionNo } from './staff'

export type KpiCode =
  'CASH' | 'CONSUME' | 'CARD' | 'CUSTOMER_COUNT' | 'CUSTOMER_TIMES' | 'CUSTOMER_DEVELOP' | 'CUSTOMER_HOLD' | 'PROPERTY_COUNT'

export interface KpiRanking extends RecordOf<typeof kpiRanking> {}
export const kpiRanking = shape({
  kpiType: code<KpiCode>,
  enableRanking: optional(yesNo),
  /** "Y" if advisers and beauticians are in the same ranking. */
  enableBlend: optional(yesNo),
  enableHideValues: optional(yesNo),
})

export interface RankingConfig extends RecordOf<typeof rankingConfig> {}
export const rankingConfig = shape({
  userRankingConfigs: nullable(list<KpiRanking>(kpiRanking)),
  /** "Y" allows rankings of several shops. Advisers and beauticians also need `enableUserCheck`, and shop owners `enableManageCheck`. */
  enableAllRanking: optional(yesNo),
  enableUserCheck: optional(yesNo),
  enableManageCheck: optional(yesNo),
})

/** KPI figures of the current month and day, by names such as `totalCash` and `todayCash`. */
export type KpiTotals = Record<string, Hundredths | undefined>

/** A service or product that an employee planned to sell to a customer, or sold. */
export interface TargetItem extends RecordOf<typeof targetItem> {}
const targetItem = shape({
  itemName: text,
  itemType: optional(text),
  num: optional(number),
  isUnLimitTimes: optional(yesNo),
  amount: optional(fen),
  createTs: optional(time),
  /** "FINISH" if done as planned, "TO_FINISH" if still planned, "UN_FINISH" if missed, "SURPRISE" if done without a plan. */
  detailState: optional(code<'FINISH' | 'TO_FINISH' | 'UN_FINISH' | 'SURPRISE'>),
})

/** A monthly target for one customer, and the result: payments, and used services (`consume…`). */
export interface TargetResult extends RecordOf<typeof targetResult> {}
const targetResult = shape({
  kpi: optional(yuan),
  perf: optional(fen),
  ext: nullable(list<TargetItem>(targetItem)),
  remark: optional(text),
  consumeKpi: optional(yuan),
  consumePerf: optional(fen),
  consumeExt: nullable(list<TargetItem>(targetItem)),
  consumeRemark: optional(text),
})

export interface CustomerTarget extends RecordOf<typeof customerTarget> {}
export const customerTarget = shape({ ...targetResult.fields, userId: id, positionNo: code<PositionNo> })

export interface TargetedCustomer extends RecordOf<typeof targetedCustomer> {}
const targetedCustomer = shape({ ...targetResult.fields, customerId: id, customer: nullable<Customer>(customer) })

/** An employee's targets for customers in a month. `kpi` is the employee's cash target. */
export interface EmployeeTargets extends RecordOf<typeof employeeTargets> {}
export const employeeTargets = shape({
  userId: id,
  positionNo: code<PositionNo>,
  kpi: optional(yuan),
  data: list<TargetedCustomer>(targetedCustomer),
})

/**
 * An employee's own targets and results in a month, and the targets for single customers (`data`). `detailKpiTotal` and
 * `detailConsumeKpiTotal` are the sums of the targets for all customers, even if `data` contains only some of them.
 */
export interface EmployeeTargetSummary extends RecordOf<typeof employeeTargetSummary> {}
export const employeeTargetSummary = shape({
  ...employeeTargets.fields,
  perf: optional(fen),
  consumeKpi: optional(yuan),
  consumePerf: optional(fen),
  detailKpiTotal: optional(yuan),
  detailConsumeKpiTotal: optional(yuan),
})

/** An amount in yuan or a count, as text: "1280.5". Empty if the server doesn't know it. */
export type Figure = string
const figure = (value: unknown): Figure => (value === 'null' ? '' : text(value))

export interface KpiFigure extends RecordOf<typeof kpiFigure> {}
const kpiFigure = shape({ kpiType: code<KpiCode>, kpiTarget: figure, kpiValue: figure })

/** Target and result of a KPI on a day. A positive difference means that the target wasn't reached. */
export interface DayFigure extends RecordOf<typeof dayFigure> {}
const dayFigure = shape({
  ...kpiFigure.fields,
  kpiCumulative: figure,
  kpiDayDifference: figure,
  kpiMonthDifference: figure,
})

export interface EmployeeMonth extends RecordOf<typeof employeeMonth> {}
export const employeeMonth = shape({
  userId: id,
  userName: text,
  avatar: optional(text),
  position: code<PositionNo>,
  shopKpiVOList: list<KpiFigure>(kpiFigure),
  /** Totals of the whole department. Only the first employee of each page has them. */
  shopKpiTotalVOList: optional(list<KpiFigure>(kpiFigure)),
})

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

export interface EmployeeDay extends RecordOf<typeof employeeDay> {}
export const employeeDay = shape({
  userId: id,
  positionNo: code<PositionNo>,
  /** Day of the month. `days` is the number of days in the month. */
  time: needed(number),
  days: optional(number),
  userKpiVoList: list<DayFigure>(dayFigure),
  cash: figure,
  consume: figure,
  card: figure,
  customerCount: figure,
  customerTimes: figure,
  customerDevelop: figure,
  customerHold: figure,
  propertyCount: figure,
})

/** An employee's target for a KPI. Without `kpiType`, the record only says that the employee belongs to the department. */
export interface SetTarget extends RecordOf<typeof setTarget> {}
export const setTarget = shape({
  id: nullable(id),
  shopId: optional(id),
  year: needed(number),
  month: needed(number),
  userId: id,
  userName: optional(text),
  userNo: optional(text),
  departmentNo: optional(text),
  positionNo: code<PositionNo>,
  kpiType: optional(code<KpiCode>),
  kpi: optional(figure),
})

export interface RankedEmployee extends RecordOf<typeof rankedEmployee> {}
export const rankedEmployee = shape({
  userId: id,
  shopId: optional(id),
  departmentNo: optional(text),
  positionNo: optional(code<PositionNo>),
  levelNo: optional(text),
  kpiCount: optional(figure),
})

/** The signed-in user's place in a ranking. `userId` is missing if the user isn't part of the ranking. */
export interface OwnRank extends RecordOf<typeof ownRank> {}
export const ownRank = shape({
  rank: optional(text),
  userId: optional(id),
  shopId: optional(id),
  departmentNo: optional(text),
  positionNo: optional(code<PositionNo>),
  levelNo: optional(text),
  kpiCount: optional(figure),
})

/** The modules, such as approvals, for which the number of open tasks is requested. */
export const countedModules = list(shape({ module: text, params: asSent<object> }))
export const setTargets = list<SetTarget>(setTarget)
