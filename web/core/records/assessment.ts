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

export interface AssessedService {
  billDetail?: { no?: string; users?: { name: string; positionNo?: PositionNo }[] }
  property: { name: string; shortName?: string }[]
  times: number
  isUnLimitTimes?: YesNo
  consumeTime?: EpochMs
}
