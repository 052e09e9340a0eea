import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import { eventFollowUp, type CustomerEvent, type EventFollowUp } from './event'
import type { PositionNo } from './staff'

/** An answer in a review: a score in hundredths, a grade, pictures or a text. */
export interface ReviewAnswer {
  code: string
  title: string
  type: string
  value?: number | string | string[] | null
  /** Whether it is the overall rating. */
  isTotal?: YesNo
  /** The merchant's names for good, medium and bad, and the set of their pictures. */
  txtMap?: string[]
  iconTheme?: string | number
}
const reviewAnswer = shape<ReviewAnswer>(
  { code: text, title: text, type: text }, { value: asSent, isTotal: text, txtMap: list(text), iconTheme: asSent },
)

/** A customer's review of a visit. */
export interface Review {
  id: Id
  billId: Id
  customerId: Id
  shopId: Id
  assessmentTime: EpochMs
  assessmentDetail: ReviewAnswer[]
  eventId?: Id
}

/** A review with the visit it is about and the notes that employees wrote about it. */
export interface VisitReview extends Partial<Omit<Review, 'customerId'>> {
  consumeTime?: EpochMs
  customer?: Customer
  serviceDetail?: ReviewedService[]
  flow?: EventFollowUp[]
  flowStatus?: CustomerEvent['eventStatus']
}

export interface ReviewedService {
  billDetail?: { no?: string; users?: ServiceStaff[] }
  property: { name: string; shortName?: string }[]
  times: number
  isUnLimitTimes?: YesNo
  consumeTime?: EpochMs
}

/** An employee who served the customer. */
interface ServiceStaff {
  name: string
  positionNo?: PositionNo
}
const serviceStaff = shape<ServiceStaff>({ name: text }, { positionNo: text })

const reviewedService = shape<ReviewedService>(
  { property: list(shape({ name: text }, { shortName: text })), times: number },
  { billDetail: shape({}, { no: text, users: list(serviceStaff) }), isUnLimitTimes: text, consumeTime: time },
)
export const visitReview = shape<VisitReview>({}, {
  id: number, billId: number, shopId: number, assessmentTime: time, assessmentDetail: list(reviewAnswer), eventId: number,
  consumeTime: time, customer, serviceDetail: list(reviewedService), flow: list(eventFollowUp), flowStatus: text,
})

interface ServedBill {
  id: Id
  users?: ServiceStaff[]
}
const servedBill = shape<ServedBill>({ id: number }, { users: list(serviceStaff) })

/** A review in the list of a shop's reviews. */
export interface ListedReview extends Pick<Review, 'id' | 'assessmentTime'> {
  customer?: Customer
  /** The customer's data at the time of the review. */
  customerSnapshot?: Customer
  propertyHistorys?: { billDetail?: ServedBill }[] | null
  /** The first entry is the form that the review was written with. */
  content?: (Pick<ReviewAnswer, 'txtMap' | 'iconTheme'> & { type?: 'comment' | 'score' })[] | null
  /** "GOOD", "MEDIUM" or "BAD", or the score in hundredths. */
  assessment?: string | number
}
const listedReview = shape<ListedReview>({ id: number, assessmentTime: time }, {
  customer, customerSnapshot: customer, content: list(shape({}, { txtMap: list(text), iconTheme: asSent, type: text })), assessment: asSent,
  propertyHistorys: list(shape({}, { billDetail: servedBill })),
})

/** The figures of a shop's reviews in a period; rates in percent. */
export interface ReviewTotals {
  comment?: { commentRate?: number; commentTimes?: number; serviceTimes?: number }
  /** With grades `praiseRate` is the share of good ones; with scores it is the average, and the others count the highest score. */
  praise?: { praiseRate?: number; praiseTimes?: number; mediumAndPoorTimes?: number; fiveScoreRate?: number }
}

export interface ReviewList {
  items?: ListedReview[] | null
  commentDetail?: ReviewTotals
}
export const reviewList = shape<ReviewList>({}, {
  items: list(listedReview),
  commentDetail: shape({}, {
    comment: shape({}, { commentRate: number, commentTimes: number, serviceTimes: number }),
    praise: shape({}, { praiseRate: number, praiseTimes: number, mediumAndPoorTimes: number, fiveScoreRate: number }),
  }),
})
