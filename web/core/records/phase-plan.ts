import { isRecord } from '../json'
import { asSent, list, number, shape, text, time, type Reader } from '../request/shape'
import type { EpochMs, Fen, Id, YesNo, Yuan } from '../wire'
import { customer, type Customer } from './customer'
import { namedRecord, type NamedRecord } from './named'
import type { ManagerRole } from './staff'

/** The phases that a customer goes through between two purchases. */
export type PhaseCode = 'VI-PTQ' | 'VI-XSQ' | 'VI-XGGJQ' | 'VI-WTQ' | 'VI-HDYJQ' | 'VI-GDQ'

/** A target and the result so far. Both are missing or 0 if no target was set. */
export interface PlanFigure<Value extends number = number> {
  target?: Value
  actual?: Value
}
export const planFigure = shape<PlanFigure>({}, { target: number, actual: number })

export interface PlanTargets {
  cashKpi: Fen
  serviceKpi: Fen
  customerCountKpi: number
  customerTimesKpi: number
  newCustomerKpi: number
}
export type PlanKpi = keyof PlanTargets
export type LineTargets = Pick<PlanTargets, 'cashKpi' | 'serviceKpi' | 'customerTimesKpi'>
type Figures<Targets> = { [Name in keyof Targets]?: PlanFigure<Targets[Name] & number> }

/** A planned service: to sell to the customer, or to be used from one of the customer's assets (`propertyId`). */
export interface PlanItem {
  id?: Id
  no?: string
  propertyId?: Id
  name: string
  shortName?: string
  isAdd?: 'Y'
  price?: Fen
  priceStr?: Yuan
  inputPrice?: Yuan
  num?: number
  /** Planned price of all units: `inputPrice` × `num`. */
  numPrice?: Yuan
  /** Always `false`. Other programs use this field while the plan is being edited. */
  showInputAmount?: boolean
  isComplete?: YesNo
}
export const planItem = shape<PlanItem>({ name: text }, {
  id: number, no: text, propertyId: number, shortName: text, isAdd: text, price: number, priceStr: number, inputPrice: number, num: number,
  numPrice: number, showInputAmount: asSent, isComplete: text,
})

export interface PlanLine extends Figures<LineTargets> {
  id?: Id
  customerId: Id
  customer?: Customer | null
  /** Codes of the phases that the customer was in when the plan was made. */
  viTags?: string[]
  /** Services to sell to the customer. `serviceExt` contains the services that the customer is to use. */
  ext?: PlanItem[] | null
  serviceExt?: PlanItem[] | null
  purpose?: string
  helper?: string
  remark?: string
}
const plainLine = shape<PlanLine>({ customerId: number }, {
  id: number, customer, viTags: list(text), customerTimesKpi: planFigure, cashKpi: planFigure, serviceKpi: planFigure,
  ext: list(planItem), serviceExt: list(planItem), purpose: text, helper: text, remark: text,
})

/** Reads a plan for a customer. If it hasn't been submitted yet, its targets are numbers in the field `kpi`. */
export const planLine: Reader<PlanLine> = value => {
  if (!isRecord(value) || !isRecord(value.kpi)) return plainLine(value)
  const { kpi, ...line } = value
  return plainLine({ ...line, ...Object.fromEntries(Object.entries(kpi).map(([name, target]) => [name, { target }])) })
}

/** The status of a monthly plan. "CANCEL" and "REFUSE" can be followed by the plan's id. */
export type PlanStatus = 'NORMAL' | 'SUBMIT' | 'FINALIZE' | 'DELETED' | `REFUSE${string}` | `CANCEL${string}`

export interface MonthPlan extends Figures<PlanTargets> {
  id: Id
  year: number
  month: number
  shopId: Id
  departmentNo?: string
  userId: Id
  type?: ManagerRole
  /** Id of the adviser who approves the plan. Missing or negative if there is none. */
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

/** The state of a beautician's monthly plan. The targets are missing until the plan has been approved. */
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

/** An item that a customer bought or used. */
export interface CustomerResult {
  /** Id of the bill. */
  id: Id
  billNo: string
  userId?: Id
  customer?: Customer | null
  item: NamedRecord[]
  /** "PURCHASE", "CARD_PURCHASE" or "CARD_RECHARGE" if the customer bought the item. All other values are used services. */
  extType: string
  /** Number of units, or 0 if the number is unlimited. */
  num: number
  amount: Fen
  isUnLimitTimes?: YesNo
}
export const customerResult = shape<CustomerResult>({ id: number, billNo: text, item: list(namedRecord), extType: text, num: number, amount: number }, {
  userId: number, customer, isUnLimitTimes: text,
})
