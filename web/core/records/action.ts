import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import type { ConfigRecord } from './config'
import type { Customer } from './customer'
import { namedRecord, type NamedRecord } from './named'

export interface CustomerAction {
  id: Id
  /** Code of a to-do type in the merchant's configuration (`actionType`). */
  type: string
  /** Name of the to-do type. Only set if the type has been deleted from the merchant's configuration. */
  typeName?: string
  actionTime: EpochMs
  actionStatus: 'UNFINISHED' | 'FINISHED'
  /** The remark of the employee who created the to-do. Only the first text is used. */
  remark?: string[] | null
  feedback?: string
  finishTs?: EpochMs
  finishUser?: string
  createTs?: EpochMs
  createUser?: NamedRecord
  customerId: Id
  no?: string
  name?: string
  mobile?: string
  shopId: Id
  ext?: ActionFacts | string
  eventId?: Id | null
  assessmentId?: Id
  lastServiceBillId?: Id
  /** Id of a batch: to-dos that were created for several customers at once. */
  batchCreateSerial?: string
  /** Id of a series of to-dos. `serialType` says how it repeats: every few days, every month or year, or at growing intervals. */
  batchSerial?: string
  serialType?: 'CYCLES' | 'RECREATE' | 'STEPVISIT'
  /** Position of the to-do in its series; the first one is 1. */
  serialTimes?: number
  /** "Y" until the to-do has been opened. */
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

type ActionFacts = Record<string, unknown>

/** Something that an employee did to finish a to-do: gave coupons, made a booking or sent a text message. */
export interface ActionEventMapping {
  id: Id
  type: 'COUPON' | 'RESERVATION' | 'SMS'
  customerActionId: Id
  customerId: Id
  shopId: Id
  relatedId?: Id
  /** "NORMAL" if the booking still exists; for a text message, the delivery status. */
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

export interface ActionType extends ConfigRecord {
  icon?: string
  /** One or two characters that are shown if the type has no icon. */
  shortName?: string
  /** "N" for types that the merchant has added. */
  isDefault?: YesNo
}
