import type { EpochMs, Fen, Id } from '../wire'
import type { Customer } from './customer'
import type { Person } from './staff'

/** Long away, a birthday, few rights left, rights or a grade about to expire, a review that wants an answer. */
export type EventType = 'SERVICE' | 'BIRTH' | 'RIGHTS' | 'RIGHTS_REMIND' | 'GRADE_REMIND' | 'ASSESSMENT'

/** Something about a customer that asks for attention; the server raises it. */
export interface CustomerEvent {
  id: Id
  eventType: EventType
  eventStatus: 'UNFINISHED' | 'FINISHED'
  status: 'NORMAL' | 'DELETED'
  shopId: Id
  customerId: Id
  createTs: EpochMs
  /** By type: her last visit, her date of birth, what is left on her cards and of her courses. */
  lastServiceTime?: EpochMs
  birthDay?: EpochMs
  cardBalance?: Fen
  propertyTimes?: number
  /** One of her courses has no limit. */
  isUnLimitTimes?: boolean
  /** The customer as she was when it was raised. */
  customerSnapshot?: Customer & { img?: string }
  /** What belongs to its type: the rights that expire, a grade's end, a review. */
  ext?: Record<string, unknown>
  eventFlow?: EventFollowUp[] | null
}

/** What staff wrote while they dealt with an event; the name "SYSTEM" stands for the server. */
export interface EventFollowUp {
  id: Id
  eventId: Id
  content: string
  /** Paths of pictures. */
  imgs: string[]
  status: 'NORMAL' | 'DELETED'
  createUser: Person
  createTs: EpochMs
}
