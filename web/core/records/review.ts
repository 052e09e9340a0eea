import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import { eventFollowUp, type CustomerEvent, type EventFollowUp } from './event'
import type { PositionNo } from './staff'

/** An answer in a review: a score in hundredths, a grade ("GOOD", "MEDIUM" or "BAD"), pictures or a text. */
export interface ReviewAnswer {
  code: string
  title: string
  type: string
  value?: number | string | string[] | null
  isTotal?: YesNo
  /** The merchant's names for the three grades. `iconTheme` is the set of icons for them. */
  txtMap?: string[]
  iconTheme?: string | number
}
const reviewAnswer = shape<ReviewAnswer>(
  { code: text, title: text, type: text }, { value: asSent, isTotal: text, txtMap: list(text), iconTheme: asSent },
)

export interface Review {
  id: Id
  billId: Id
  customerId: Id
  shopId: Id
  assessmentTime: EpochMs
  assessmentDetail: ReviewAnswer[]
  eventId?: Id
}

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

export interface ListedReview extends Pick<Review, 'id' | 'assessmentTime'> {
  customer?: Customer
  customerSnapshot?: Customer
  propertyHistorys?: { billDetail?: ServedBill }[] | null
  /** Only the first element is used: it says whether customers give grades ("comment") or scores. */
  content?: (Pick<ReviewAnswer, 'txtMap' | 'iconTheme'> & { type?: 'comment' | 'score' })[] | null
  /** The overall rating: "GOOD", "MEDIUM" or "BAD" if customers give grades, otherwise the score × 100 (450 stands for 4.5). */
  assessment?: string | number
}
const listedReview = shape<ListedReview>({ id: number, assessmentTime: time }, {
  customer, customerSnapshot: customer, content: list(shape({}, { txtMap: list(text), iconTheme: asSent, type: text })), assessment: asSent,
  propertyHistorys: list(shape({}, { billDetail: servedBill })),
})

/** Figures about the reviews of a shop in a period. Rates are percentages. */
export interface ReviewTotals {
  comment?: { commentRate?: number; commentTimes?: number; serviceTimes?: number }
  /** `praiseRate` is the percentage of good grades. If customers give scores, it is the average score. */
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
