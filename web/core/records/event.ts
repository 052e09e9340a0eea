import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Fen, Id, ImagePath } from '../wire'
import { customer, type Customer } from './customer'
import { namedRecord, type NamedRecord } from './named'

/** Long absence, birthday, few uses left, assets or membership grade about to expire, bad review. */
export type EventType = 'SERVICE' | 'BIRTH' | 'RIGHTS' | 'RIGHTS_REMIND' | 'GRADE_REMIND' | 'ASSESSMENT'

/** Something about a customer that an employee should react to, such as a birthday. The server creates events. */
export interface CustomerEvent {
  id: Id
  eventType: EventType
  eventStatus: 'UNFINISHED' | 'FINISHED'
  status: 'NORMAL' | 'DELETED'
  shopId: Id
  customerId: Id
  createTs: EpochMs
  /** Time of the last visit. This field and the three below it are only set for some types of events. */
  lastServiceTime?: EpochMs
  birthDay?: EpochMs
  cardBalance?: Fen
  propertyTimes?: number
  /** Whether one of the customer's assets can be used without limit. */
  isUnLimitTimes?: boolean
  customerSnapshot?: Customer & { img?: string }
  /** Additional data for some types: the assets that expire, the end of the membership grade, or the review. */
  ext?: Record<string, unknown>
  eventFlow?: EventFollowUp[] | null
}

/** An employee's note about an event. If the server wrote it, the author's name is "SYSTEM". */
export interface EventFollowUp {
  id: Id
  eventId: Id
  content: string
  imgs: ImagePath[]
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
