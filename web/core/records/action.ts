import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { ConfigRecord } from './config'
import type { Customer } from './customer'
import { namedRecord, type NamedRecord } from './named'

/** A to-do about a customer ("事项"). */
export interface CustomerAction {
  id: Id
  /** Code of an `actionType` of the merchant's configuration. */
  type: string
  /** The type's name, if the merchant no longer uses it. */
  typeName?: string
  /** The due date; the time of day has no meaning. */
  actionTime: EpochMs
  actionStatus: 'UNFINISHED' | 'FINISHED'
  /** Only the first one is shown and edited. */
  remark?: string[] | null
  feedback?: string
  finishTs?: EpochMs
  /** The name of the employee who finished it. */
  finishUser?: string
  createTs?: EpochMs
  createUser?: NamedRecord
  customerId: Id
  /** The customer's, in lists of to-dos. */
  no?: string
  name?: string
  mobile?: string
  shopId: Id
  /** Data that depends on the type, as a record or JSON text. */
  ext?: ActionFacts | string
  eventId?: Id | null
  assessmentId?: Id
  lastServiceBillId?: Id
  /** Shared by to-dos that were created for several customers at once. */
  batchCreateSerial?: string
  /** Shared by a series; `serialType` is its rule: every few days, every year or month, or growing intervals. */
  batchSerial?: string
  serialType?: 'CYCLES' | 'RECREATE' | 'STEPVISIT'
  /** The position in the series. */
  serialTimes?: number
  /** "N" once it has been opened. */
  isNewAction?: YesNo
}
export const customerAction = shape<CustomerAction>(
  { id: number, type: text, actionTime: time, actionStatus: text, customerId: number, shopId: number },
  {
    typeName: text, remark: list(text), feedback: text, finishTs: time, finishUser: text, createTs: time, createUser: namedRecord, no: text,
    name: text, mobile: text, ext: asSent, eventId: number, assessmentId: number, lastServiceBillId: number, batchCreateSerial: text,
    batchSerial: text, serialType: text, serialTimes: number, isNewAction: text,
  },
)

export type ActionFacts = Record<string, unknown>

/** Something that was done for a to-do: coupons given, a booking, a text message. */
export interface ActionEventMapping {
  id: Id
  type: 'COUPON' | 'RESERVATION' | 'SMS'
  customerActionId: Id
  customerId: Id
  shopId: Id
  /** The booking's id. */
  relatedId?: Id
  /** "NORMAL" for a booking that still exists; for a text message its delivery status. */
  relatedStatus?: string
  ext?: {
    coupons?: { id?: Id; couponPackId?: Id; name: string; num: number }[]
    reservation?: { startTime: EpochMs; endTime: EpochMs; userName?: string | null; property?: { no: string; name: string }[] }
    smsContent?: string
  }
}
export const actionEventMapping = shape<ActionEventMapping>(
  { id: number, type: text, customerActionId: number, customerId: number, shopId: number },
  { relatedId: number, relatedStatus: text, ext: asSent },
)

/** A new to-do, or a series of them if it has a rule. */
export interface ActionCreation {
  type: string
  shopId: Id | string
  actionTime: EpochMs
  customerId: Id
  customer: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  remark?: string[]
  /** The number of to-dos, `day` days apart. */
  cycles?: number | string
  day?: number | string
  reCreate?: { type: 'YEAR' | 'MONTH'; month: number; day: number; dateType: 'S' | 'L' }
  stepVisit?: { times: number; day: number }[]
}

/** The same to-do for many customers, who are selected by ids or by a filter. */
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

/** A type of to-do. */
export interface ActionType extends ConfigRecord {
  icon?: string
  /** One or two characters, shown if there is no icon. */
  shortName?: string
  /** "Y" for the types that the system comes with. */
  isDefault?: YesNo
}
