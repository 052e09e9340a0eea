import type { EpochMs, Id, YesNo } from '../wire'
import type { ConfigRecord } from './config'
import type { Customer } from './customer'
import type { Person } from './staff'

/** Something to do about a customer on a day ("事项"). */
export interface CustomerAction {
  id: Id
  /** Code of an `actionType` of the merchant's configuration. */
  type: string
  /** Its name, where the merchant has given that type up. */
  typeName?: string
  /** Only its day counts. */
  actionTime: EpochMs
  actionStatus: 'UNFINISHED' | 'FINISHED'
  /** The first one is shown and edited. */
  remark?: string[] | null
  feedback?: string
  finishTs?: EpochMs
  /** The name of who has finished it. */
  finishUser?: string
  createTs?: EpochMs
  createUser?: Person
  customerId: Id
  /** The customer's, in lists of to-dos. */
  no?: string
  name?: string
  mobile?: string
  shopId: Id
  /** What belongs to its type, as a record or as its JSON text. */
  ext?: ActionFacts | string
  eventId?: Id | null
  assessmentId?: Id
  lastServiceBillId?: Id
  /** Shared by what was added for several customers at once. */
  batchCreateSerial?: string
  /** Shared by a series, and the rule that made it: every so many days, each year or month, a ladder of days. */
  batchSerial?: string
  serialType?: 'CYCLES' | 'RECREATE' | 'STEPVISIT'
  /** Its place in the series. */
  serialTimes?: number
  /** "N" once somebody has opened it. */
  isNewAction?: YesNo
}

/** As the list of one customer's has it: with one remark, and its status in words. */
export interface ListedAction extends Omit<CustomerAction, 'remark' | 'actionStatus'> {
  remark?: string
  status?: string
  customer?: Pick<Customer, 'birthType'>
}

export type ActionFacts = Record<string, unknown>

/** What was done under an action: a gift of coupons, a booking, a text message. */
export interface ActionEventMapping {
  id: Id
  type: 'COUPON' | 'RESERVATION' | 'SMS'
  customerActionId: Id
  customerId: Id
  shopId: Id
  /** The booking's id. */
  relatedId?: Id
  /** Of a booking "NORMAL" while it stands; of a message how far it has come. */
  relatedStatus?: string
  ext?: {
    coupons?: { id?: Id; couponPackId?: Id; name: string; num: number }[]
    reservation?: { startTime: EpochMs; endTime: EpochMs; userName?: string | null; property?: { no: string; name: string }[] }
    smsContent?: string
  }
}

/** One action as its card reads it. */
export interface ActionDetail {
  customer?: Customer
  customerAction?: CustomerAction
  actionEventMappingList?: ActionEventMapping[] | null
}

/** A new action; a rule makes a series of it. */
export interface ActionCreation {
  type: string
  shopId: Id | string
  actionTime: EpochMs
  customerId: Id
  customer: Pick<Customer, 'id' | 'no' | 'name' | 'mobile'>
  remark?: string[]
  /** Every `day` days, so many times. */
  cycles?: number | string
  day?: number | string
  reCreate?: { type: 'YEAR' | 'MONTH'; month: number; day: number; dateType: 'S' | 'L' }
  stepVisit?: { times: number; day: number }[]
}

/** The same action for many customers: `batchTarget` names them. */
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
