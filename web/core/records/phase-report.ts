import { list, number, shape, text, time } from '../request/shape'
import type { Fen, Id, YesNo, Yuan } from '../wire'
import { customer, type Customer } from './customer'
import { planFigure, planItem, type PlanFigure, type PlanItem, type PlanStatus } from './phase-plan'

/** Whether the adviser's day is listed by beautician or by customer. */
export type PhaseDimension = 'MANAGE_USER' | 'DISTRIBUTION'
export interface PhaseConfig {
  kpiConfig?: PhaseDimension
}
export const phaseConfig = shape<PhaseConfig>({}, { kpiConfig: text })

/** The service of a day's item: a benefit of the customer (`customerPropertyId`), or one that was added. */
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

/** Something planned or done on a day. `amount` is the price of one unit if it is planned, otherwise the total. */
export interface DayItem {
  item: DayService[]
  /** 0 is unlimited for something done. */
  num?: number
  amount?: Fen
  mixedItemNo?: string
  isMixed?: YesNo
  extType?: string
  /** Whether something planned was done. */
  isComplete?: YesNo
}
const dayItem = shape<DayItem>({ item: list(dayService) }, {
  num: number, amount: number, mixedItemNo: text, isMixed: text, extType: text, isComplete: text,
})

/** A customer's booking or visit on a day, with what is planned and done. */
export interface DayLine {
  customer?: Customer | null
  userId: Id
  userName?: string
  reservationId?: Id
  reservationTime?: string
  /** The state in words, and its code. */
  reservationStatus?: string
  reservationStatusValue?: string
  billTime?: string
  bedNo?: string
  nextReservationTime?: string
  /** Contains "reservation" if the customer is booked on this day; only then can the line be planned. */
  itemTypes?: string[]
  viTags?: string[]
  helper?: string
  remark?: string
  /** Targets of sales and of services used. They are saved in fen. */
  purchaseKpi?: Yuan
  kpi?: Yuan
  /** Results. */
  cashKpi?: Yuan
  serviceKpi?: Yuan
  /** Planned sales, and sales without a plan. */
  items?: DayItem[] | null
  surpriseItems?: DayItem[] | null
  /** The same for services used. */
  serviceItems?: DayItem[] | null
  serviceSurpriseItems?: DayItem[] | null
}
const dayLine = shape<DayLine>({ userId: number }, {
  customer, userName: text, reservationId: number, reservationTime: text, reservationStatus: text, reservationStatusValue: text,
  billTime: text, bedNo: text, nextReservationTime: text, itemTypes: list(text), viTags: list(text), helper: text, remark: text,
  purchaseKpi: number, kpi: number, cashKpi: number, serviceKpi: number,
  items: list(dayItem), surpriseItems: list(dayItem), serviceItems: list(dayItem), serviceSurpriseItems: list(dayItem),
})

/** An adviser's targets and results for one day or one month. */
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

/** Totals of an adviser's beauticians. */
export interface DaySums {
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
export interface MonthSums extends Pick<DaySums, 'viUserCustomerCountKpi' | 'viUserCustomerTimesKpi' | 'viUserCustomerHoldKpi'> {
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

/** A day of an adviser's beauticians. `otherData` has one element. */
export interface DayReport {
  data: DayLine[]
  otherData: AdviserSummary[]
}
export const dayReport = shape<DayReport>({ data: list(dayLine), otherData: list(adviserSummary) }, {})

/** A customer's targets and results of a month. */
export interface CustomerMonthTarget {
  /** The id of the customer's line in the month's plan. */
  id?: Id
  customer?: Customer | null
  userId?: Id
  cashKpi?: PlanFigure<Fen>
  serviceKpi?: PlanFigure<Fen>
  customerTimesKpi?: PlanFigure
  /** The planned services. */
  property?: (PlanItem & { times?: number })[] | null
  /** Visits in the previous month. */
  serviceTimes?: number
  birthDay?: string
}
const customerMonthTarget = shape<CustomerMonthTarget>({}, {
  id: number, customer, userId: number, cashKpi: planFigure, serviceKpi: planFigure, customerTimesKpi: planFigure,
  property: list(shape<PlanItem & { times?: number }, PlanItem>({}, { times: number }, planItem)), serviceTimes: number, birthDay: text,
})

/** Totals of the customers on a page. */
export interface MonthTargetTotals {
  cashTargetSum?: Fen
  serviceTargetSum?: Fen
  customerTimesTargetSum?: number
  cashActualSum?: Fen
  serviceActualSum?: Fen
  customerTimesActualSum?: number
}

/** A shop's targets of a month, with a page of its customers' targets. */
export interface ShopTargetReport {
  /** Regular customers. */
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

/** How many customers of each kind a shop has in a month (`…Kpi`), and the targets. */
export interface ShopMonthCounts {
  /** "2026-12". */
  month: string
  /** Regular customers, new members, customers about to be lost, lost customers, customers in the sales phase. */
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
  /** The shop's customers in each year. */
  otherData?: { year: number; sumKpi: number }[] | null
}
export const shopCountReport = shape<ShopCountReport>({}, {
  data: list(shape<ShopMonthCounts>({ month: text }, {
    viClk: number, viClkKpi: number, viNewCustomer: number, viNewCustomerKpi: number, viYlsk: number, viYlskKpi: number,
    ViCsk: number, ViCskKpi: number, viXsq: number, viXsqKpi: number,
  })),
  otherData: list(shape<{ year: number; sumKpi: number }>({ year: number, sumKpi: number }, {})),
})

/** A customer behind the counts. */
export interface CountedCustomer extends
  Pick<Customer, 'id' | 'name' | 'no' | 'avatar' | 'gender' | 'mobile' | 'shopId' | 'lastServiceTime' | 'classifyCode' | 'classifySubCode' | 'classifyThdCode'> {
  /** Staff numbers. */
  users?: string[]
  viTags?: { name: string }[] | null
}
export const countedCustomer = shape<CountedCustomer>({ id: number, name: text }, {
  no: text, avatar: text, gender: text, mobile: text, shopId: number, lastServiceTime: time, classifyCode: text, classifySubCode: text,
  classifyThdCode: text, users: list(text), viTags: list(shape<{ name: string }>({ name: text }, {})),
})
