import { isRecord } from '../json'
import { asSent, list, number, shape, text, time, type Reader } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'
import { customer, type Customer } from './customer'
import { namedRecord, type NamedRecord } from './named'
import type { ManagerRole } from './staff'

/** The phases between two purchases of a customer. A customer's `viTags` contains these codes. */
export type PhaseCode = 'VI-PTQ' | 'VI-XSQ' | 'VI-XGGJQ' | 'VI-WTQ' | 'VI-HDYJQ' | 'VI-GDQ'

/** A target and the result so far. Both are missing or 0 if there is none. */
export interface PlanFigure<Value extends number = number> {
  target?: Value
  actual?: Value
}
export const planFigure = shape<PlanFigure>({}, { target: number, actual: number })

/** An employee's targets of a month. */
export interface PlanTargets {
  cashKpi: Fen
  serviceKpi: Fen
  customerCountKpi: number
  customerTimesKpi: number
  newCustomerKpi: number
}
export type PlanKpi = keyof PlanTargets
/** The targets for one customer. */
export type LineTargets = Pick<PlanTargets, 'cashKpi' | 'serviceKpi' | 'customerTimesKpi'>
type Figures<Targets> = { [Name in keyof Targets]?: PlanFigure<Targets[Name] & number> }

/** A service to sell to a customer, or to be used from the customer's benefits (then with `propertyId`). */
export interface PlanItem {
  id?: Id
  no?: string
  propertyId?: Id
  name: string
  shortName?: string
  isAdd?: 'Y'
  /** The list price of one unit. */
  price?: Fen
  priceStr?: Yuan
  /** The planned price of one unit. */
  inputPrice?: Yuan
  num?: number
  /** `inputPrice` × `num`. */
  numPrice?: Yuan
  /** Always false. Other clients store the state of their editor here. */
  showInputAmount?: boolean
  /** Whether it was done as planned. */
  isComplete?: YesNo
}
export const planItem = shape<PlanItem>({ name: text }, {
  id: number, no: text, propertyId: number, shortName: text, isAdd: text, price: number, priceStr: number, inputPrice: number, num: number,
  numPrice: number, showInputAmount: asSent, isComplete: text,
})

/** What is planned for a customer in a month. */
export interface PlanLine extends Figures<LineTargets> {
  id?: Id
  customerId: Id
  customer?: Customer | null
  /** The customer's phases at the time of planning. */
  viTags?: string[]
  /** Services to sell, and services to use. */
  ext?: PlanItem[] | null
  serviceExt?: PlanItem[] | null
  purpose?: string
  /** The colleague who helps. */
  helper?: string
  remark?: string
}
const plainLine = shape<PlanLine>({ customerId: number }, {
  id: number, customer, viTags: list(text), customerTimesKpi: planFigure, cashKpi: planFigure, serviceKpi: planFigure,
  ext: list(planItem), serviceExt: list(planItem), purpose: text, helper: text, remark: text,
})

/** Lines that aren't part of a plan yet have their targets as numbers in `kpi`. */
export const planLine: Reader<PlanLine> = value => {
  if (!isRecord(value) || !isRecord(value.kpi)) return plainLine(value)
  const { kpi, ...line } = value
  return plainLine({ ...line, ...Object.fromEntries(Object.entries(kpi).map(([name, target]) => [name, { target }])) })
}

/** "CANCEL" and "REFUSE" may be followed by the plan's id. */
export type PlanStatus = 'NORMAL' | 'SUBMIT' | 'FINALIZE' | 'DELETED' | `REFUSE${string}` | `CANCEL${string}`

/** An employee's plan for a month. */
export interface MonthPlan extends Figures<PlanTargets> {
  id: Id
  year: number
  month: number
  shopId: Id
  departmentNo?: string
  userId: Id
  type?: ManagerRole
  /** The adviser who approves the plan; missing or below 0 if there is none. */
  adviserId?: Id
  status: PlanStatus
  refuseReason?: string
  createTs?: EpochMs
  lastUpdateTs?: EpochMs
  details?: PlanLine[] | null
}
export const monthPlan = shape<MonthPlan>({ id: number, year: number, month: number, shopId: number, userId: number, status: text }, {
  departmentNo: text, type: text, adviserId: number, refuseReason: text, createTs: time, lastUpdateTs: time, details: list(planLine),
  cashKpi: planFigure, serviceKpi: planFigure, customerCountKpi: planFigure, customerTimesKpi: planFigure, newCustomerKpi: planFigure,
})

/** A beautician's month. There are targets only if the plan is approved, and an id if there is a plan. */
export interface BeauticianMonth extends Figures<PlanTargets> {
  id?: Id
  userId: Id
  shopId?: Id
  departmentNo?: string
  year?: number
  month?: number
  type?: ManagerRole
  status?: PlanStatus
}
export const beauticianMonth = shape<BeauticianMonth>({ userId: number }, {
  id: number, shopId: number, departmentNo: text, year: number, month: number, type: text, status: text, cashKpi: planFigure, serviceKpi: planFigure, customerCountKpi: planFigure, customerTimesKpi: planFigure,
  newCustomerKpi: planFigure,
})

/** A line of a bill: something the customer bought or used. */
export interface CustomerResult {
  /** The bill's id and number. */
  id: Id
  billNo: string
  userId?: Id
  customer?: Customer | null
  item: NamedRecord[]
  /** "PURCHASE", "CARD_PURCHASE" and "CARD_RECHARGE" are purchases. */
  extType: string
  /** 0 if it is unlimited. */
  num: number
  amount: Fen
  isUnLimitTimes?: YesNo
}
export const customerResult = shape<CustomerResult>({ id: number, billNo: text, item: list(namedRecord), extType: text, num: number, amount: number }, {
  userId: number, customer, isUnLimitTimes: text,
})
