import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { EpochMs, Id } from '../wire'
import { configRecord } from './config'
import type { Customer } from './customer'
import { namedRecord } from './named'

export interface CustomerAction extends RecordOf<typeof customerAction> {}
export const customerAction = shape({
  id,
  /** Code of a to-do type in the merchant's configuration (`actionType`). */
  type: text,
  /** Name of the to-do type. Only set if the type has been deleted from the merchant's configuration. */
  typeName: optional(text),
  actionTime: needed(time),
  actionStatus: code<'UNFINISHED' | 'FINISHED'>,
  /** The remark of the employee who created the to-do. Only the first text is used. */
  remark: nullable(list(text)),
  feedback: optional(text),
  finishTs: optional(time),
  finishUser: optional(text),
  createTs: optional(time),
  createUser: optional(namedRecord),
  customerId: id,
  no: optional(text),
  name: optional(text),
  mobile: optional(text),
  shopId: optional(id),
  ext: optional(asSent<ActionFacts | string>),
  eventId: nullable(id),
  assessmentId: optional(id),
  lastServiceBillId: optional(id),
  /** Id of a batch: to-dos that were created for several customers at once. */
  batchCreateSerial: optional(text),
  /** Id of a series of to-dos. `serialType` says how it repeats: every few days, every month or year, or at growing intervals. */
  batchSerial: optional(text),
  serialType: optional(code<'CYCLES' | 'RECREATE' | 'STEPVISIT'>),
  /** Position of the to-do in its series; the first one is 1. */
  serialTimes: optional(number),
  /** "Y" until the to-do has been opened. */
  isNewAction: optional(yesNo),
})

type ActionFacts = Record<string, unknown>

/** Something that an employee did to finish a to-do: gave coupons, made a booking or sent a text message. */
export interface ActionEventMapping extends RecordOf<typeof actionEventMapping> {}
export const actionEventMapping = shape({
  id,
  type: code<'COUPON' | 'RESERVATION' | 'SMS'>,
  customerActionId: id,
  customerId: id,
  shopId: optional(id),
  relatedId: optional(id),
  /** "NORMAL" if the booking still exists; for a text message, the delivery status. */
  relatedStatus: optional(text),
  ext: optional(
    asSent<{
      coupons?: { id?: Id; couponPackId?: Id; name: string; num: number }[]
      reservation?: { startTime: EpochMs; endTime: EpochMs; userName?: string | null; property?: { no: string; name: string }[] }
      smsContent?: string
    }>,
  ),
})

/** The data of a new to-do. It becomes a series of to-dos if `cycles`, `reCreate` or `stepVisit` is set. */
export interface ActionCreation {
  type: string
  shopId: Id | string
  actionTime: EpochMs
  customerId: Id
  customer: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  remark?: string[]
  /** Number of to-dos in the series. `day` is the number of days between two of them. */
  cycles?: number | string
  day?: number | string
  reCreate?: { type: 'YEAR' | 'MONTH'; month: number; day: number; dateType: 'S' | 'L' }
  stepVisit?: { times: number; day: number }[]
}

/** Creates the same to-do for many customers, who are selected by their ids or by a filter. */
export interface ActionBatchRequest {
  type: string
  shopId: Id | string
  actionTime: EpochMs
  remark?: string[]
  isAll?: 'Y'
  customerIds?: Id[]
  excludeCustomerIds?: Id[]
  [filter: string]: unknown
}

export interface ActionType extends RecordOf<typeof actionType> {}
export const actionType = shape({
  ...configRecord.fields,
  icon: optional(text),
  /** One or two characters that are shown if the type has no icon. */
  shortName: optional(text),
  /** "N" for types that the merchant has added. */
  isDefault: optional(yesNo),
})
