import { list, number, shape, text, time } from '../request/shape'
import type { Fen, Id, YesNo, Yuan } from '../wire'
import { customer, type Customer } from './customer'
import { planFigure, planItem, type PlanFigure, type PlanItem, type PlanStatus } from './phase-plan'

/** Groups an adviser's day by beautician ("MANAGE_USER") or by customer ("DISTRIBUTION"). */
export type PhaseDimension = 'MANAGE_USER' | 'DISTRIBUTION'
export interface PhaseConfig {
  kpiConfig?: PhaseDimension
}
export const phaseConfig = shape<PhaseConfig>({}, { kpiConfig: text })

/** A planned or used service. `customerPropertyId` is set if it is paid from one of the customer's assets. */
export interface DayService {
  no?: string
  name: string
  shortName?: string
  customerPropertyId?: Id
  propertyId?: Id
  isAdd?: 'Y'
}
const dayService = shape<DayService>({ name: text }, {
  no: text, shortName: text, customerPropertyId: number, propertyId: number, isAdd: text,
})

/** An item that was planned or sold on a day. `amount` is the price per unit if it was planned, otherwise the total. */
export interface DayItem {
  item: DayService[]
  /** Number of units. If the item was sold, 0 means unlimited. */
  num?: number
  amount?: Fen
  mixedItemNo?: string
  isMixed?: YesNo
  extType?: string
  isComplete?: YesNo
}
const dayItem = shape<DayItem>({ item: list(dayService) }, {
  num: number, amount: number, mixedItemNo: text, isMixed: text, extType: text, isComplete: text,
})

/** A customer's booking or visit on a day, with the plan for it and the results. */
export interface DayLine {
  customer?: Customer | null
  userId: Id
  userName?: string
  reservationId?: Id
  reservationTime?: string
  /** Name of the booking's status. `reservationStatusValue` is its code. */
  reservationStatus?: string
  reservationStatusValue?: string
  billTime?: string
  bedNo?: string
  nextReservationTime?: string
  /** Contains "reservation" if the customer has a booking for the day. Only then can the day be planned. */
  itemTypes?: string[]
  viTags?: string[]
  helper?: string
  remark?: string
  /** Target for payments. `kpi` is the target for used services. Both are sent in fen when they are saved. */
  purchaseKpi?: Yuan
  kpi?: Yuan
  /** Total of the payments. `serviceKpi` is the value of the used services. */
  cashKpi?: Yuan
  serviceKpi?: Yuan
  /** Planned sales. `surpriseItems` are the sales that weren't planned. */
  items?: DayItem[] | null
  surpriseItems?: DayItem[] | null
  /** Planned services. `serviceSurpriseItems` are the used services that weren't planned. */
  serviceItems?: DayItem[] | null
  serviceSurpriseItems?: DayItem[] | null
}
const dayLine = shape<DayLine>({ userId: number }, {
  customer, userName: text, reservationId: number, reservationTime: text, reservationStatus: text, reservationStatusValue: text,
  billTime: text, bedNo: text, nextReservationTime: text, itemTypes: list(text), viTags: list(text), helper: text, remark: text,
  purchaseKpi: number, kpi: number, cashKpi: number, serviceKpi: number,
  items: list(dayItem), surpriseItems: list(dayItem), serviceItems: list(dayItem), serviceSurpriseItems: list(dayItem),
})

export interface AdviserFigures {
  /** "FINALIZE" if the targets can't be changed any more. */
  status?: PlanStatus
  consumeTimesKpiTarget?: number
  consumeTimesKpi?: number
  cashKpiTarget?: Fen
  cashKpi?: Fen
}
const adviserFigures = shape<AdviserFigures>({}, {
  status: text, consumeTimesKpiTarget: number, consumeTimesKpi: number, cashKpiTarget: number, cashKpi: number,
})

interface DaySums {
  viUserCustomerCashKpi?: Fen
  viUserCustomerServiceKpi?: Fen
  viUserCustomerCountKpi?: number
  viUserCustomerTimesKpi?: number
  viUserCustomerHoldKpi?: number
}
const daySums = shape<DaySums>({}, {
  viUserCustomerCashKpi: number, viUserCustomerServiceKpi: number, viUserCustomerCountKpi: number, viUserCustomerTimesKpi: number,
  viUserCustomerHoldKpi: number,
})
interface MonthSums extends Pick<DaySums, 'viUserCustomerCountKpi' | 'viUserCustomerTimesKpi' | 'viUserCustomerHoldKpi'> {
  viUserCashKpi?: Fen
  viUserServiceKpi?: Fen
}
const monthSums = shape<MonthSums>({}, {
  viUserCashKpi: number, viUserServiceKpi: number, viUserCustomerCountKpi: number, viUserCustomerTimesKpi: number, viUserCustomerHoldKpi: number,
})

export interface AdviserSummary {
  todaySum?: DaySums
  monthSum?: MonthSums
  monthKpiTarget?: AdviserFigures
  dayKpiTarget?: AdviserFigures
}
const adviserSummary = shape<AdviserSummary>({}, {
  todaySum: daySums, monthSum: monthSums, monthKpiTarget: adviserFigures, dayKpiTarget: adviserFigures,
})

/** The customers of an adviser's beauticians on a day. `otherData` contains a single element with the totals. */
export interface DayReport {
  data: DayLine[]
  otherData: AdviserSummary[]
}
export const dayReport = shape<DayReport>({ data: list(dayLine), otherData: list(adviserSummary) }, {})

export interface CustomerMonthTarget {
  /** Id of the customer's entry in the beautician's monthly plan. */
  id?: Id
  customer?: Customer | null
  userId?: Id
  cashKpi?: PlanFigure<Fen>
  serviceKpi?: PlanFigure<Fen>
  customerTimesKpi?: PlanFigure
  property?: (PlanItem & { times?: number })[] | null
  serviceTimes?: number
  birthDay?: string
}
const customerMonthTarget = shape<CustomerMonthTarget>({}, {
  id: number, customer, userId: number, cashKpi: planFigure, serviceKpi: planFigure, customerTimesKpi: planFigure,
  property: list(shape<PlanItem & { times?: number }, PlanItem>({}, { times: number }, planItem)), serviceTimes: number, birthDay: text,
})

export interface MonthTargetTotals {
  cashTargetSum?: Fen
  serviceTargetSum?: Fen
  customerTimesTargetSum?: number
  cashActualSum?: Fen
  serviceActualSum?: Fen
  customerTimesActualSum?: number
}

export interface ShopTargetReport {
  /** The number of regular customers. */
  clkKpi?: PlanFigure
  serviceKpi?: PlanFigure<Fen>
  cashKpi?: PlanFigure<Fen>
  item?: CustomerMonthTarget[] | null
  itemCount?: MonthTargetTotals | null
}
export const shopTargetReport = shape<ShopTargetReport>({}, {
  clkKpi: planFigure, serviceKpi: planFigure, cashKpi: planFigure, item: list(customerMonthTarget),
  itemCount: shape<MonthTargetTotals>({}, {
    cashTargetSum: number, serviceTargetSum: number, customerTimesTargetSum: number, cashActualSum: number, serviceActualSum: number,
    customerTimesActualSum: number,
  }),
})

/**
 * The number of a shop's customers in several groups in a month. Fields that end in `Kpi` contain the actual number, the others the
 * target.
 */
export interface ShopMonthCounts {
  /** The month as "YYYY-MM". */
  month: string
  /**
   * Target for regular customers. The fields below are for new members, customers who may leave, customers who have left, and
   * customers in the sales phase.
   */
  viClk?: number
  viClkKpi?: number
  viNewCustomer?: number
  viNewCustomerKpi?: number
  viYlsk?: number
  viYlskKpi?: number
  ViCsk?: number
  ViCskKpi?: number
  viXsq?: number
  viXsqKpi?: number
}
export interface ShopCountReport {
  data?: ShopMonthCounts[] | null
  otherData?: { year: number; sumKpi: number }[] | null
}
export const shopCountReport = shape<ShopCountReport>({}, {
  data: list(shape<ShopMonthCounts>({ month: text }, {
    viClk: number, viClkKpi: number, viNewCustomer: number, viNewCustomerKpi: number, viYlsk: number, viYlskKpi: number,
    ViCsk: number, ViCskKpi: number, viXsq: number, viXsqKpi: number,
  })),
  otherData: list(shape<{ year: number; sumKpi: number }>({ year: number, sumKpi: number }, {})),
})

/** A customer in one of the groups of `ShopMonthCounts`. */
export interface CountedCustomer extends
  Pick<Customer, 'id' | 'name' | 'no' | 'avatar' | 'gender' | 'mobile' | 'shopId' | 'lastServiceTime' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'> {
  users?: string[]
  viTags?: { name: string }[] | null
}
export const countedCustomer = shape<CountedCustomer>({ id: number, name: text }, {
  no: text, avatar: text, gender: text, mobile: text, shopId: number, lastServiceTime: time, classifyCode: text, classifySubCode: text,
  classifyThdCode: text, users: list(text), viTags: list(shape<{ name: string }>({ name: text }, {})),
})
