import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'
import { customer, type Customer } from './customer'
import { eventFollowUp, type CustomerEvent, type EventFollowUp } from './event'
import type { PositionNo } from './staff'

/** An answer in a review: a score in hundredths, a grade, pictures or a text. */
export interface AssessmentEntry {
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
const assessmentEntry = shape<AssessmentEntry>(
  { code: text, title: text, type: text }, { value: asSent, isTotal: text, txtMap: list(text), iconTheme: asSent },
)

/** A customer's review of a visit. */
export interface Assessment {
  id: Id
  billId: Id
  customerId: Id
  shopId: Id
  assessmentTime: EpochMs
  assessmentDetail: AssessmentEntry[]
  eventId?: Id
}

/** A review with the visit it is about and the notes that employees wrote about it. */
export interface ServiceAssessment extends Partial<Omit<Assessment, 'customerId'>> {
  consumeTime?: EpochMs
  customer?: Customer
  serviceDetail?: AssessedService[]
  flow?: EventFollowUp[]
  flowStatus?: CustomerEvent['eventStatus']
}

export interface AssessedService {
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

const assessedService = shape<AssessedService>(
  { property: list(shape({ name: text }, { shortName: text })), times: number },
  { billDetail: shape({}, { no: text, users: list(serviceStaff) }), isUnLimitTimes: text, consumeTime: time },
)
export const serviceAssessment = shape<ServiceAssessment>({}, {
  id: number, billId: number, shopId: number, assessmentTime: time, assessmentDetail: list(assessmentEntry), eventId: number,
  consumeTime: time, customer, serviceDetail: list(assessedService), flow: list(eventFollowUp), flowStatus: text,
})

interface ServedBill {
  id: Id
  users?: ServiceStaff[]
}
const servedBill = shape<ServedBill>({ id: number }, { users: list(serviceStaff) })

/** A review in the list of a shop's reviews. */
export interface ListedAssessment extends Pick<Assessment, 'id' | 'assessmentTime'> {
  customer?: Customer
  /** The customer's data at the time of the review. */
  customerSnapshot?: Customer
  propertyHistorys?: { billDetail?: ServedBill }[] | null
  /** The first entry is the form that the review was written with. */
  content?: (Pick<AssessmentEntry, 'txtMap' | 'iconTheme'> & { type?: 'comment' | 'score' })[] | null
  /** "GOOD", "MEDIUM" or "BAD", or the score in hundredths. */
  assessment?: string | number
}
const listedAssessment = shape<ListedAssessment>({ id: number, assessmentTime: time }, {
  customer, customerSnapshot: customer, content: list(shape({}, { txtMap: list(text), iconTheme: asSent, type: text })), assessment: asSent,
  propertyHistorys: list(shape({}, { billDetail: servedBill })),
})

/** The figures of a shop's reviews in a period; rates in percent. */
export interface AssessmentFigures {
  comment?: { commentRate?: number; commentTimes?: number; serviceTimes?: number }
  /** With grades `praiseRate` is the share of good ones; with scores it is the average, and the others count the highest score. */
  praise?: { praiseRate?: number; praiseTimes?: number; mediumAndPoorTimes?: number; fiveScoreRate?: number }
}

export interface AssessmentList {
  items?: ListedAssessment[] | null
  commentDetail?: AssessmentFigures
}
export const assessmentList = shape<AssessmentList>({}, {
  items: list(listedAssessment),
  commentDetail: shape({}, {
    comment: shape({}, { commentRate: number, commentTimes: number, serviceTimes: number }),
    praise: shape({}, { praiseRate: number, praiseTimes: number, mediumAndPoorTimes: number, fiveScoreRate: number }),
  }),
})
