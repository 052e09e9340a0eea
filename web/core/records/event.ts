import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id } from '../wire'
import { customer, type Customer } from './customer'
import { namedRecord, type NamedRecord } from './named'

/** Long absence, birthday, few uses left, assets or grade about to expire, a review that needs an answer. */
export type EventType = 'SERVICE' | 'BIRTH' | 'RIGHTS' | 'RIGHTS_REMIND' | 'GRADE_REMIND' | 'ASSESSMENT'

/** Something about a customer that needs attention; the server creates it. */
export interface CustomerEvent {
  id: Id
  eventType: EventType
  eventStatus: 'UNFINISHED' | 'FINISHED'
  status: 'NORMAL' | 'DELETED'
  shopId: Id
  customerId: Id
  createTs: EpochMs
  /** Depending on the type: the last visit, the date of birth, what is left on cards and in courses. */
  lastServiceTime?: EpochMs
  birthDay?: EpochMs
  cardBalance?: Fen
  propertyTimes?: number
  /** One of the courses is unlimited. */
  isUnLimitTimes?: boolean
  /** The customer's data when the event was created. */
  customerSnapshot?: Customer & { img?: string }
  /** Data that depends on the type: the assets that expire, the end of a grade, a review. */
  ext?: Record<string, unknown>
  eventFlow?: EventFollowUp[] | null
}

/** A note that an employee wrote about an event. The name "SYSTEM" stands for the server. */
export interface EventFollowUp {
  id: Id
  eventId: Id
  content: string
  /** Paths of pictures. */
  imgs: string[]
  status: 'NORMAL' | 'DELETED'
  createUser: NamedRecord
  createTs: EpochMs
}
export const eventFollowUp = shape<EventFollowUp>({
  id: number, eventId: number, content: text, imgs: list(text), status: text, createUser: namedRecord, createTs: time,
}, {})

export const customerEvent = shape<CustomerEvent>(
  { id: number, eventType: text, eventStatus: text, status: text, shopId: number, customerId: number, createTs: time },
  {
    lastServiceTime: time, birthDay: time, cardBalance: number, propertyTimes: number, isUnLimitTimes: asSent,
    customerSnapshot: customer, ext: asSent, eventFlow: list(eventFollowUp),
  },
)
