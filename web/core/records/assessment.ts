import type { EpochMs, Id, YesNo } from '../wire'
import type { Customer } from './customer'
import type { CustomerEvent, EventFollowUp } from './event'
import type { PositionNo } from './staff'

/** One answer of a review: a score in hundredths, a grade, pictures, words. */
export interface AssessmentEntry {
  code: string
  title: string
  type: string
  value?: number | string | string[] | null
  /** The one that stands for the whole. */
  isTotal?: YesNo
  /** What the merchant calls good, medium and bad, and the set of their pictures. */
  txtMap?: string[]
  iconTheme?: string | number
}

/** What a customer thought of a visit. */
export interface Assessment {
  id: Id
  billId: Id
  customerId: Id
  shopId: Id
  assessmentTime: EpochMs
  assessmentDetail: AssessmentEntry[]
  eventId?: Id
}

/** A review with the visit it is about, and what staff have done since. */
export interface ServiceAssessment extends Partial<Omit<Assessment, 'customerId'>> {
  consumeTime?: EpochMs
  customer?: Customer
  serviceDetail?: AssessedService[]
  flow?: EventFollowUp[]
  flowStatus?: CustomerEvent['eventStatus']
}

/** A review in the list of a shop's. */
export interface ListedAssessment extends Pick<Assessment, 'id' | 'assessmentTime'> {
  customer?: Customer
  /** As she was when she wrote it. */
  customerSnapshot?: Customer
  propertyHistorys?: { billDetail?: { id: Id; users?: { name: string; positionNo?: PositionNo }[] } }[] | null
  /** First the form that it was made with. */
  content?: (Pick<AssessmentEntry, 'txtMap' | 'iconTheme'> & { type?: 'comment' | 'score' })[] | null
  /** "GOOD", "MEDIUM" or "BAD", or the score in hundredths. */
  assessment?: string | number
}

/** What a shop's reviews of a time say together; rates in percent. */
export interface AssessmentFigures {
  comment?: { commentRate?: number; commentTimes?: number; serviceTimes?: number }
  /** Of grades how many are good; of scores `praiseRate` is the average, and the others speak of the highest. */
  praise?: { praiseRate?: number; praiseTimes?: number; mediumAndPoorTimes?: number; fiveScoreRate?: number }
}

export interface AssessedService {
  billDetail?: { no?: string; users?: { name: string; positionNo?: PositionNo }[] }
  property: { name: string; shortName?: string }[]
  times: number
  isUnLimitTimes?: YesNo
  consumeTime?: EpochMs
}
