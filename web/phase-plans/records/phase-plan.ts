import { isRecord } from '@/core/json'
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
  type Reader,
  type RecordOf,
} from '@/core/request/shape'
import { oneOf } from '@/core/request/body'
import { customer, type Customer } from '@/core/records/customer'
import { namedRecord, type NamedRecord } from '@/core/records/named'
import type { ManagerRole } from '@/core/records/staff'

/** The phases that a customer goes through between two purchases. */
export type PhaseCode = 'VI-PTQ' | 'VI-XSQ' | 'VI-XGGJQ' | 'VI-WTQ' | 'VI-HDYJQ' | 'VI-GDQ'

/** A target and the result so far. Both are missing or 0 if no target was set. */
export interface PlanFigure extends RecordOf<typeof planFigure> {}
export const planFigure = shape({ target: optional(number), actual: optional(number) })

export interface LineTargets extends RecordOf<typeof lineTargets> {}
export const lineTargets = shape({ cashKpi: needed(fen), serviceKpi: needed(fen), customerTimesKpi: needed(number) })

export interface PlanTargets extends RecordOf<typeof planTargets> {}
const planTargets = shape({ ...lineTargets.fields, customerCountKpi: needed(number), newCustomerKpi: needed(number) })
export type PlanKpi = keyof PlanTargets

/** A service that is planned to be sold to a customer, or to be used from one of the customer's assets (`propertyId`). */
export interface PlanItem extends RecordOf<typeof planItem> {}
export const planItem = shape({
  id: optional(id),
  no: optional(text),
  propertyId: optional(id),
  name: text,
  shortName: optional(text),
  isAdd: optional(code<'Y'>),
  price: optional(fen),
  priceStr: optional(yuan),
  inputPrice: optional(yuan),
  num: optional(number),
  /** Planned price of all units: `inputPrice` × `num`. */
  numPrice: optional(yuan),
  /** Not used here, and always set to `false`. Other programs need it while a plan is being edited. */
  showInputAmount: optional(asSent<boolean>),
  isComplete: optional(yesNo),
})

/** Maximum number of characters of the texts in plans. The server refuses longer ones, except that it shortens the reason. */
export const planTextLimits = { purpose: 200, helper: 100, remark: 100, refuseReason: 100 }

/** The fields of a customer's plan that have the same format when loading and saving. */
const plannedFields = {
  customerId: id,
  /** Codes of the phases that the customer was in when the plan was made. */
  viTags: optional(list(text)),
  /** Services to sell to the customer. `serviceExt` contains the services that the customer is to use. */
  ext: nullable(list<PlanItem>(planItem)),
  serviceExt: nullable(list<PlanItem>(planItem)),
  purpose: optional(text),
  helper: optional(text),
  remark: optional(text),
}

export interface PlanLine extends RecordOf<typeof plainLine> {}
const plainLine = shape({
  ...plannedFields,
  id: optional(id),
  customer: nullable<Customer>(customer),
  customerTimesKpi: optional<PlanFigure>(planFigure),
  cashKpi: optional<PlanFigure>(planFigure),
  serviceKpi: optional<PlanFigure>(planFigure),
})

/** Reads a customer's plan. Until it is submitted, the server returns its targets as plain numbers in the field `kpi`. */
export const planLine: Reader<PlanLine> = value => {
  if (!isRecord(value) || !isRecord(value.kpi)) return plainLine(value)
  const { kpi, ...line } = value
  return plainLine({ ...line, ...Object.fromEntries(Object.entries(kpi).map(([name, target]) => [name, { target }])) })
}

/**
 * The status of a monthly plan: "NORMAL" is a draft, "SUBMIT" waits for approval, and "FINALIZE" is approved. "REFUSE" (refused) and
 * "CANCEL" (withdrawn) can be followed by the plan's id.
 */
export type PlanStatus = 'NORMAL' | 'SUBMIT' | 'FINALIZE' | 'DELETED' | `REFUSE${string}` | `CANCEL${string}`

export interface MonthPlan extends RecordOf<typeof monthPlan> {}
export const monthPlan = shape({
  id,
  year: needed(number),
  month: needed(number),
  shopId: optional(id),
  departmentNo: optional(text),
  userId: id,
  type: optional(code<ManagerRole>),
  /** Id of the adviser who approves the plan. Missing or negative if there is none. */
  adviserId: optional(id),
  status: code<PlanStatus>,
  refuseReason: optional(text),
  createTs: optional(time),
  lastUpdateTs: optional(time),
  details: nullable(list(planLine)),
  cashKpi: optional<PlanFigure>(planFigure),
  serviceKpi: optional<PlanFigure>(planFigure),
  customerCountKpi: optional<PlanFigure>(planFigure),
  customerTimesKpi: optional<PlanFigure>(planFigure),
  newCustomerKpi: optional<PlanFigure>(planFigure),
})

/** The state of a beautician's monthly plan. The targets are missing until the plan has been approved. */
export interface BeauticianMonth extends RecordOf<typeof beauticianMonth> {}
export const beauticianMonth = shape({
  id: optional(id),
  userId: id,
  shopId: optional(id),
  departmentNo: optional(text),
  year: optional(number),
  month: optional(number),
  type: optional(code<ManagerRole>),
  status: optional(code<PlanStatus>),
  cashKpi: optional<PlanFigure>(planFigure),
  serviceKpi: optional<PlanFigure>(planFigure),
  customerCountKpi: optional<PlanFigure>(planFigure),
  customerTimesKpi: optional<PlanFigure>(planFigure),
  newCustomerKpi: optional<PlanFigure>(planFigure),
})

/** An item that a customer bought or used. */
export interface CustomerResult extends RecordOf<typeof customerResult> {}
export const customerResult = shape({
  /** Id of the bill. */
  id,
  billNo: text,
  userId: optional(id),
  customer: nullable<Customer>(customer),
  item: list<NamedRecord>(namedRecord),
  /** "PURCHASE", "CARD_PURCHASE" or "CARD_RECHARGE" if the customer bought the item. Otherwise, the customer used it. */
  extType: text,
  /** Number of units, or 0 if the number is unlimited. */
  num: optional(number),
  amount: optional(fen),
  isUnLimitTimes: optional(yesNo),
})

const planKey = shape({
  shopId: optional(id),
  departmentNo: optional(text),
  userId: id,
  year: needed(number),
  month: needed(number),
})

/** A customer's plan, as it is sent for saving. Without `kpi`, the customer has no targets. */
export interface SavedPlanLine extends RecordOf<typeof savedPlanLine> {}
const savedPlanLine = shape({
  ...plannedFields,
  customer: nullable(shape({ id })),
  kpi: optional<LineTargets>(lineTargets),
})

export const planLineChange = shape({ ...planKey.fields, ...savedPlanLine.fields, type: oneOf('SECOND') })

export const monthPlanChange = shape({
  ...planKey.fields,
  type: oneOf('SECOND'),
  kpi: planTargets,
  details: list<SavedPlanLine>(savedPlanLine),
  status: oneOf('NORMAL', 'SUBMIT'),
  adviserId: id,
})

/** Sent to approve, refuse or withdraw a plan: the whole plan with its new status. */
export const planDecision = shape({ ...monthPlan.fields, status: code<PlanStatus> })
