import {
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
} from '@/core/request/shape'
import { oneOf } from '@/core/request/body'
import type { EpochMs, Id } from '@/core/wire'
import { customer, type Customer } from '@/core/records/customer'
import { lineTargets, planFigure, planItem, type PlanStatus, type PlanFigure } from './phase-plan'

/** Groups an adviser's day by beautician ("MANAGE_USER") or by customer ("DISTRIBUTION"). */
export type PhaseDimension = 'MANAGE_USER' | 'DISTRIBUTION'

export interface PhaseConfig extends RecordOf<typeof phaseConfig> {}
export const phaseConfig = shape({ kpiConfig: optional(code<PhaseDimension>) })

/** A planned or used service. `customerPropertyId` is set if it is paid from one of the customer's assets. */
export interface DayService extends RecordOf<typeof dayService> {}
const dayService = shape({
  no: optional(text),
  name: text,
  shortName: optional(text),
  customerPropertyId: optional(id),
  propertyId: optional(id),
  isAdd: optional(code<'Y'>),
})

/** An item that was planned or sold on a day. `amount` is the price per unit if it was planned, otherwise the total. */
export interface DayItem extends RecordOf<typeof dayItem> {}
const dayItem = shape({
  item: list<DayService>(dayService),
  /** Number of units. If the item was sold, 0 means unlimited. */
  num: optional(number),
  amount: optional(fen),
  mixedItemNo: optional(text),
  isMixed: optional(yesNo),
  extType: optional(text),
  isComplete: optional(yesNo),
})

/** A customer's booking or visit on a day, with the plan for it and the results. */
export interface DayLine extends RecordOf<typeof dayLine> {}
const dayLine = shape({
  customer: nullable<Customer>(customer),
  userId: id,
  userName: optional(text),
  reservationId: optional(id),
  reservationTime: optional(text),
  /** Name of the booking's status. `reservationStatusValue` is its code. */
  reservationStatus: optional(text),
  reservationStatusValue: optional(text),
  billTime: optional(text),
  bedNo: optional(text),
  nextReservationTime: optional(text),
  /** Contains "reservation" if the customer has a booking for the day. Only then can the day be planned. */
  itemTypes: optional(list(text)),
  viTags: optional(list(text)),
  helper: optional(text),
  remark: optional(text),
  /** Target for payments. `kpi` is the target for used services. The server returns both in yuan, but expects them in fen. */
  purchaseKpi: optional(yuan),
  kpi: optional(yuan),
  /** Total of the payments. `serviceKpi` is the value of the used services. */
  cashKpi: optional(yuan),
  serviceKpi: optional(yuan),
  /** Planned sales. `surpriseItems` are the sales that weren't planned. */
  items: nullable(list<DayItem>(dayItem)),
  surpriseItems: nullable(list<DayItem>(dayItem)),
  /** Planned services. `serviceSurpriseItems` are the used services that weren't planned. */
  serviceItems: nullable(list<DayItem>(dayItem)),
  serviceSurpriseItems: nullable(list<DayItem>(dayItem)),
})

export interface AdviserFigures extends RecordOf<typeof adviserFigures> {}
const adviserFigures = shape({
  /** "FINALIZE" if the targets can't be changed any more. */
  status: optional(code<PlanStatus>),
  consumeTimesKpiTarget: optional(number),
  consumeTimesKpi: optional(number),
  cashKpiTarget: optional(fen),
  cashKpi: optional(fen),
})

const daySums = shape({
  viUserCustomerCashKpi: optional(fen),
  viUserCustomerServiceKpi: optional(fen),
  viUserCustomerCountKpi: optional(number),
  viUserCustomerTimesKpi: optional(number),
  viUserCustomerHoldKpi: optional(number),
})

const monthSums = shape({
  viUserCashKpi: optional(fen),
  viUserServiceKpi: optional(fen),
  viUserCustomerCountKpi: optional(number),
  viUserCustomerTimesKpi: optional(number),
  viUserCustomerHoldKpi: optional(number),
})

export interface AdviserSummary extends RecordOf<typeof adviserSummary> {}
const adviserSummary = shape({
  todaySum: optional(daySums),
  monthSum: optional(monthSums),
  monthKpiTarget: optional<AdviserFigures>(adviserFigures),
  dayKpiTarget: optional<AdviserFigures>(adviserFigures),
})

/** The customers of an adviser's beauticians on a day. `otherData` contains a single element with the totals. */
export interface DayReport extends RecordOf<typeof dayReport> {}
export const dayReport = shape({ data: list<DayLine>(dayLine), otherData: list<AdviserSummary>(adviserSummary) })

export interface CustomerMonthTarget extends RecordOf<typeof customerMonthTarget> {}
const customerMonthTarget = shape({
  /** Id of the customer's entry in the beautician's monthly plan. */
  id: optional(id),
  customer: nullable<Customer>(customer),
  userId: optional(id),
  cashKpi: optional<PlanFigure>(planFigure),
  serviceKpi: optional<PlanFigure>(planFigure),
  customerTimesKpi: optional<PlanFigure>(planFigure),
  property: nullable(list(shape({ ...planItem.fields, times: optional(number) }))),
  serviceTimes: optional(number),
  birthDay: optional(text),
})

export interface MonthTargetTotals extends RecordOf<typeof monthTargetTotals> {}
const monthTargetTotals = shape({
  cashTargetSum: optional(fen),
  serviceTargetSum: optional(fen),
  customerTimesTargetSum: optional(number),
  cashActualSum: optional(fen),
  serviceActualSum: optional(fen),
  customerTimesActualSum: optional(number),
})

export interface ShopTargetReport extends RecordOf<typeof shopTargetReport> {}
export const shopTargetReport = shape({
  /** Target and number of regular customers. */
  clkKpi: optional<PlanFigure>(planFigure),
  serviceKpi: optional<PlanFigure>(planFigure),
  cashKpi: optional<PlanFigure>(planFigure),
  item: nullable(list<CustomerMonthTarget>(customerMonthTarget)),
  itemCount: nullable<MonthTargetTotals>(monthTargetTotals),
})

/**
 * The number of a shop's customers in several groups in a month. Fields that end in `Kpi` contain the actual number, the others the
 * target.
 */
export interface ShopMonthCounts extends RecordOf<typeof shopMonthCounts> {}
const shopMonthCounts = shape({
  /** The month as "YYYY-MM". */
  month: text,
  /**
   * Target for regular customers. The fields below are for new members, customers who may leave, customers who have left, and
   * customers in the sales phase.
   */
  viClk: optional(number),
  viClkKpi: optional(number),
  viNewCustomer: optional(number),
  viNewCustomerKpi: optional(number),
  viYlsk: optional(number),
  viYlskKpi: optional(number),
  ViCsk: optional(number),
  ViCskKpi: optional(number),
  viXsq: optional(number),
  viXsqKpi: optional(number),
})

export interface ShopCountReport extends RecordOf<typeof shopCountReport> {}
export const shopCountReport = shape({
  data: nullable(list<ShopMonthCounts>(shopMonthCounts)),
  otherData: nullable(list(shape({ year: needed(number), sumKpi: needed(number) }))),
})

/** A customer who is counted in `ShopMonthCounts`, for example as a regular customer. */
export interface CountedCustomer extends RecordOf<typeof countedCustomer> {}
export const countedCustomer = shape({
  users: optional(list(text)),
  viTags: nullable(list(shape({ name: text }))),
  no: optional(text),
  mobile: optional(text),
  gender: optional(code<'F' | 'M'>),
  avatar: optional(text),
  shopId: optional(id),
  classifyCode: optional(text),
  classifySubCode: optional(text),
  classifyThdCode: optional(text),
  lastServiceTime: optional(time),
  id,
  name: text,
})

/** The adviser's plan for a customer's booking or visit, in the format for saving. */
export interface SavedDayLine extends RecordOf<typeof savedDayLine> {}
const savedDayLine = shape({
  userId: id,
  reservationId: optional(id),
  customerId: id,
  customer: nullable<Customer>(customer),
  /** Name of the colleague who helps. Sent as a list with a single element. */
  helper: list(text),
  remark: optional(text),
  items: list<DayItem>(dayItem),
  serviceExt: list<DayItem>(dayItem),
  purchaseKpi: needed(fen),
  kpi: needed(fen),
})

/** Changes to the plans for a day's bookings. "updateViTags" only copies the customers' current phases into the plans. */
export type DayLinesChange = { day: EpochMs; shopId?: Id } & (
  | { optType: 'updateViTags'; updateList: RecordOf<typeof bookedCustomer>[] }
  | { optType: 'batchSaveByCustomer'; customerId: Id; batchList: SavedDayLine[] }
  | { optType: 'batchSaveByUser'; userId: Id; batchList: SavedDayLine[] }
)
const bookedCustomer = shape({ userId: id, reservationId: id, customerId: id })
export const dayLinesChange = shape({
  day: needed(time),
  shopId: optional(id),
  optType: oneOf('updateViTags', 'batchSaveByCustomer', 'batchSaveByUser'),
  updateList: optional(list(bookedCustomer)),
  customerId: optional(id),
  userId: optional(id),
  batchList: optional(list<SavedDayLine>(savedDayLine)),
})

const adviserTargets = shape({
  userId: optional(id),
  shopId: optional(id),
  /** The server replaces both targets, so the unchanged one has to be included. */
  kpi: shape({ CONSUME_TIMES_KPI: needed(number), CASH_KPI: needed(fen) }),
})
export const adviserDayTargets = shape({ ...adviserTargets.fields, day: needed(time) })
export const adviserMonthTargets = shape({ ...adviserTargets.fields, year: needed(number), month: needed(number) })

/** Targets for a customer. `id` is the id of the customer's entry in the monthly plan. */
export const customerTargetChange = shape({ id, kpi: lineTargets })

export const shopTargetChange = shape({
  optType: oneOf('savaCash', 'savaService', 'savaClk', 'savaNewCustomer', 'savaYlck', 'savaCsk', 'savaXsq'),
  kpiValue: needed(number),
  year: needed(number),
  month: needed(number),
  shopId: id,
})
