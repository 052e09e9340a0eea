import { asSent, code, id, list, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { Id } from '../wire'
import { customer, type Customer } from './customer'
import { eventFollowUp, type CustomerEvent, type EventFollowUp } from './event'
import type { PositionNo } from './staff'

/** An answer in a review: a score in hundredths, a grade ("GOOD", "MEDIUM" or "BAD"), pictures or a text. */
export interface ReviewAnswer extends RecordOf<typeof reviewAnswer> {}
const reviewAnswer = shape({
  code: text,
  title: text,
  type: text,
  value: nullable(asSent<number | string | string[]>),
  isTotal: optional(yesNo),
  /** The merchant's names for the three grades. `iconTheme` is the set of icons for them. */
  txtMap: optional(list(text)),
  iconTheme: optional(asSent<string | number>),
})

const serviceStaff = shape({ name: text, positionNo: optional(code<PositionNo>) })

export interface ReviewedService extends RecordOf<typeof reviewedService> {}
const reviewedService = shape({
  billDetail: optional(shape({ no: optional(text), users: optional(list(serviceStaff)) })),
  property: list(shape({ name: text, shortName: optional(text) })),
  times: optional(number),
  isUnLimitTimes: optional(yesNo),
  consumeTime: optional(time),
})

export interface VisitReview extends RecordOf<typeof visitReview> {}
export const visitReview = shape({
  consumeTime: optional(time),
  customer: optional<Customer>(customer),
  serviceDetail: optional(list<ReviewedService>(reviewedService)),
  flow: optional(list<EventFollowUp>(eventFollowUp)),
  flowStatus: optional(code<CustomerEvent['eventStatus']>),
  id: optional(id),
  billId: optional(id),
  shopId: optional(id),
  assessmentTime: optional(time),
  assessmentDetail: optional(list<ReviewAnswer>(reviewAnswer)),
  eventId: optional(id),
})

export interface Review
  extends Required<Pick<VisitReview, 'id' | 'billId' | 'shopId' | 'assessmentTime' | 'assessmentDetail'>>, Pick<VisitReview, 'eventId'> {
  customerId: Id
}

const servedBill = shape({ id, users: optional(list(serviceStaff)) })

export interface ListedReview extends RecordOf<typeof listedReview> {}
const listedReview = shape({
  customer: optional<Customer>(customer),
  customerSnapshot: optional<Customer>(customer),
  propertyHistorys: nullable(list(shape({ billDetail: optional(servedBill) }))),
  /** Only the first element is used: it says whether customers give grades ("comment") or scores. */
  content: nullable(
    list(
      shape({
        txtMap: optional(list(text)),
        iconTheme: optional(asSent<string | number>),
        type: optional(code<'comment' | 'score'>),
      }),
    ),
  ),
  /** The overall rating: "GOOD", "MEDIUM" or "BAD" if customers give grades, otherwise the score × 100 (450 stands for 4.5). */
  assessment: optional(asSent<string | number>),
  id,
  assessmentTime: optional(time),
})

/** Rates are percentages. */
export interface ReviewTotals extends RecordOf<typeof reviewTotals> {}
const reviewTotals = shape({
  comment: optional(shape({ commentRate: optional(number), commentTimes: optional(number), serviceTimes: optional(number) })),
  /** `praiseRate` is the percentage of good grades. If customers give scores, it is the average score. */
  praise: optional(
    shape({
      praiseRate: optional(number),
      praiseTimes: optional(number),
      mediumAndPoorTimes: optional(number),
      fiveScoreRate: optional(number),
    }),
  ),
})

export interface ReviewList extends RecordOf<typeof reviewList> {}
export const reviewList = shape({ items: nullable(list<ListedReview>(listedReview)), commentDetail: optional<ReviewTotals>(reviewTotals) })
