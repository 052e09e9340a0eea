import { asSent, code, fen, id, list, nullable, number, optional, shape, text, time, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'
import { customer } from './customer'
import { namedRecord } from './named'

/** Reason of an event: long absence, birthday, few uses left, assets about to expire, membership grade about to expire, or bad review. */
export type EventType = 'SERVICE' | 'BIRTH' | 'RIGHTS' | 'RIGHTS_REMIND' | 'GRADE_REMIND' | 'ASSESSMENT'

/** An employee's note about an event. If the server wrote it, the author's name is "SYSTEM". */
export interface EventFollowUp extends RecordOf<typeof eventFollowUp> {}
export const eventFollowUp = shape({
  id,
  eventId: optional(id),
  content: text,
  imgs: list(text),
  status: code<'NORMAL' | 'DELETED'>,
  createUser: namedRecord,
  createTs: optional(time),
})

export interface FollowUpCreation extends RecordOf<typeof followUpCreation> {}
export const followUpCreation = shape({
  eventId: optional(id),
  content: text,
  imgs: list(text),
  shopId: optional(id),
  /** "Y" if the employee also finishes the event with this note. */
  isFinished: oneOf('Y', 'N'),
})

export interface FollowUpChange extends RecordOf<typeof followUpChange> {}
export const followUpChange = shape({ id, status: oneOf('NORMAL', 'DELETED'), content: text, imgs: list(text) })

/** Something about a customer that an employee should react to, such as a birthday. The server creates events. */
export interface CustomerEvent extends RecordOf<typeof customerEvent> {}
export const customerEvent = shape({
  id,
  eventType: code<EventType>,
  eventStatus: code<'UNFINISHED' | 'FINISHED'>,
  status: code<'NORMAL' | 'DELETED'>,
  shopId: optional(id),
  customerId: id,
  createTs: optional(time),
  /** Time of the last visit. This field and the three below it are only set for some types of events. */
  lastServiceTime: optional(time),
  birthDay: optional(time),
  cardBalance: optional(fen),
  propertyTimes: optional(number),
  /** Whether one of the customer's assets can be used without limit. */
  isUnLimitTimes: optional(asSent<boolean>),
  customerSnapshot: optional(shape({ ...customer.fields, img: optional(text) })),
  /** Additional data for some types: the assets that expire, the end of the membership grade, or the review. */
  ext: optional(asSent<Record<string, unknown>>),
  eventFlow: nullable(list<EventFollowUp>(eventFollowUp)),
})

export interface EventChange extends RecordOf<typeof eventChange> {}
export const eventChange = shape({ id, status: oneOf('NORMAL', 'DELETED'), eventStatus: oneOf('UNFINISHED', 'FINISHED') })
