import { reviewList, visitReview, type ReviewList, type VisitReview } from '../records/review'
import { customerEvent, type CustomerEvent, type EventChange, type FollowUpChange, type FollowUpCreation } from '../records/event'
import { read, write } from '../request/calls'
import { list, optional, shape, yesNo } from '../request/shape'
import type { EpochMs, Hundredths, Id, Paging, YesNo } from '../wire'
import type { EventScope } from './figures'

export interface ListedEvent extends CustomerEvent {
  isRead?: YesNo
}

export interface EventListQuery extends Paging, EventScope {
  type: CustomerEvent['eventType']
  status: YesNo
  orderCloums: 'f.create_ts' | 'e.last_service_time' | 'e.birth_day' | 'e.rights_invalid_time'
  orderSorts: 'asc' | 'desc'
}

const listedEvents = list(shape({ ...customerEvent.fields, isRead: optional(yesNo) }))
export const getEventList = read<EventListQuery, ListedEvent[]>('GET /customer/{merchantId}/event_list', { returns: listedEvents })
/** Loads a customer's events, including finished ones, for the page beside a WeCom chat. */
export const getCustomerEvents = read<
  { optType: 'WE_COM_PORTRAIT'; customerId: Id; type?: CustomerEvent['eventType'] } & Paging,
  ListedEvent[]
>('GET /customer/{merchantId}/event_list', { returns: listedEvents })
export const getEventDetail = read<Id, CustomerEvent>('GET /customer/{merchantId}/event_detail/:id', { returns: customerEvent })
export const updateEvent = write<EventChange, null>('PATCH /customer/{merchantId}/event', {
  changes: 'event',
})
export const createEventFlow = write<FollowUpCreation, null>('POST /customer/{merchantId}/event_flow', { changes: 'event' })
export const updateEventFlow = write<FollowUpChange, null>('PATCH /customer/{merchantId}/event_flow/:id', { changes: 'event' })
export const getReview = read<{ id: Id } | { billIds: Id }, VisitReview>('GET /customer/{merchantId}/assessment_detail', {
  returns: visitReview,
})

export interface ReviewQuery extends Paging {
  /** Whether customers currently give grades ("COMMENT") or scores. The figures in the result depend on it. */
  configType: 'COMMENT' | 'SCORE' | ''
  shopId: Id | string
  startTime: EpochMs
  endTime: EpochMs
  commentType?: 'GOOD' | 'MEDIUM' | 'BAD'
  startScore?: Hundredths
  endScore?: Hundredths
  optType: 'APP'
}

export const getReviews = read<ReviewQuery, ReviewList>('GET /customer/{merchantId}/customer_assessment', {
  returns: reviewList,
})
