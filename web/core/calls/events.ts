import type { CustomerEvent, EventFollowUp } from '../records/event'
import type { AssessmentFigures, ListedAssessment, ServiceAssessment } from '../records/assessment'
import type { EpochMs, Id, YesNo } from '../wire'
import { read, write } from '../request/calls'

/** An event in a list: whether somebody has read it. */
export interface ListedEvent extends CustomerEvent {
  isRead?: YesNo
}

export interface EventScope {
  shopId?: Id | string
  departments?: string
  /** Here staff are named by their ids, joined with commas. */
  adviserNos?: string
  beauticianNos?: string
}

/** Numbers by name, such as `birthActionCount` and, of those the new ones, `birthActionNewCount`. */
export const getEventCount = read<EventScope, Record<string, number>>('GET /customer/{merchantId}/event_num')
export interface EventListQuery extends EventScope {
  type: CustomerEvent['eventType']
  /** Whether they are finished. */
  status: YesNo
  orderCloums: 'f.create_ts' | 'e.last_service_time' | 'e.birth_day' | 'e.rights_invalid_time'
  orderSorts: 'asc' | 'desc'
  pageNum: number
  pageSize: number
}

export const getEventList = read<EventListQuery, ListedEvent[]>('GET /customer/{merchantId}/event_list')
export const getPortraitEventList = getEventList
export const getEventDetail = read<Id, CustomerEvent>('GET /customer/{merchantId}/event_detail/:id')
export const updateEvent = write<Pick<CustomerEvent, 'id' | 'status' | 'eventStatus'>, null>('PATCH /customer/{merchantId}/event', { changes: 'event' })
/** With `isFinished` "Y" it finishes the event. */
export const createEventFlow = write<Pick<EventFollowUp, 'eventId' | 'content' | 'imgs'> & { shopId?: Id; isFinished: YesNo }, null>(
  'POST /customer/{merchantId}/event_flow', { changes: 'event' },
)
export const updateEventFlow = write<Pick<EventFollowUp, 'id' | 'status' | 'content' | 'imgs'>, null>(
  'PATCH /customer/{merchantId}/event_flow/:id', { changes: 'event' },
)
/** A review by its own id or by its bill's. */
export const getAssessmentDetail = read<{ id: Id } | { billIds: Id }, ServiceAssessment>(
  'GET /customer/{merchantId}/assessment_detail',
)

export interface AssessmentQuery {
  /** How the merchant asks for reviews now: it decides what the figures mean. */
  configType: 'COMMENT' | 'SCORE' | ''
  shopId: Id | string
  startTime: EpochMs
  endTime: EpochMs
  commentType?: 'GOOD' | 'MEDIUM' | 'BAD'
  /** In hundredths. */
  startScore?: number
  endScore?: number
  optType: 'APP'
  pageNum: number
  pageSize: number
}

/** The reviews of a shop, the latest first. */
export const getCustomerAssessments = read<
  AssessmentQuery,
  { items?: ListedAssessment[] | null; commentDetail?: AssessmentFigures }
>('GET /customer/{merchantId}/customer_assessment')
