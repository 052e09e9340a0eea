import type { getReviews } from '@/core/calls/events'
import type { ReviewTotals, ListedReview } from '@/core/records/review'
import type { Routes, StaffCall } from '../api'
import { allVisits, findVisits } from '../service-logs/visits'
import { ok, page, Refusal } from '../replies'
import { percent } from '../salon/figures'
import type { Review } from '../salon/records'
import { listOf } from '../scope'
import { seesShop } from '../sign-in/roles'
import { periodFilter } from '../service-logs/work-audit'
import { managesShop } from '../appointments/booking-permissions'

const overallRating = ({ assessmentDetail }: Review) => assessmentDetail.find(({ isTotal }) => isTotal === 'Y')!
/** Score of a review with five stars. Scores are in hundredths of a star. */
const highest = 500

function toListedReview({ salon }: Pick<StaffCall, 'salon'>, review: Review): ListedReview {
  const { id, billId, customerId, assessmentTime } = review
  const { type, value, txtMap, iconTheme } = overallRating(review)
  const users = salon.bills.get(billId)!.consumeList.flatMap(line => line.billUserList)
  return {
    id,
    assessmentTime,
    customer: salon.customers.get(customerId),
    propertyHistorys: [{ billDetail: { id: billId, users: users.map(({ userName: name, positionNo }) => ({ name, positionNo })) } }],
    content: [{ type: type === 'comment' ? 'comment' : 'score', txtMap, iconTheme }],
    assessment: value as string | number,
  }
}

/**
 * Returns the figures about the reviews with scores (`form` "SCORE") or about those with grades. `praiseRate` is the average score, such as
 * 4.5, or the percentage of good grades.
 */
function summariseReviews(reviews: Review[], form: string): ReviewTotals['praise'] {
  const answers = reviews
    .map(overallRating)
    .filter(({ type }) => type === (form === 'SCORE' ? 'score' : 'comment'))
    .map(({ value }) => value)
  if (form !== 'SCORE') {
    const praiseTimes = answers.filter(value => value === 'GOOD').length
    return { praiseRate: percent(praiseTimes, answers.length), praiseTimes, mediumAndPoorTimes: answers.length - praiseTimes }
  }
  const praiseTimes = answers.filter(value => value === highest).length
  const sum = answers.reduce<number>((total, value) => total + Number(value), 0)
  const praiseRate = answers.length ? Math.round(sum / answers.length) / 100 : 0
  return { praiseRate, praiseTimes, fiveScoreRate: percent(praiseTimes, answers.length) }
}

export const reviewRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getReviews>('GET /customer/{merchantId}/customer_assessment', call => {
    if (!managesShop(call)) throw new Refusal('AUTHORITY_FAIL', '您没有权限查看服务评价')
    const { salon, me, query } = call
    const { configType = '', commentType, startScore, endScore } = query
    const shops = listOf(query.shopId).filter(id => Number(id) > 0)
    const isVisible = ({ shopId }: { shopId: number }) => seesShop(me, shopId) && (!shops.length || shops.includes(String(shopId)))
    const isInPeriod = periodFilter(query)

    const reviews = salon.assessments
      .where(review => isVisible(review) && isInPeriod(review.assessmentTime))
      .sort((one, other) => other.assessmentTime - one.assessmentTime)
    const serviceTimes = findVisits(salon, allVisits).filter(({ bill }) => isVisible(bill) && isInPeriod(bill.submitTime)).length
    const matchesRating = (review: Review) => {
      const { type, value } = overallRating(review)
      const isScore = type === 'score' && Number(value) >= Number(startScore ?? 0) && Number(value) <= Number(endScore ?? highest)
      return (!commentType || value === commentType) && (isScore || !(startScore || endScore))
    }
    const { content, count } = page(reviews.filter(matchesRating), query)
    return ok(
      {
        items: content.map(review => toListedReview(call, review)),
        commentDetail: {
          comment: { commentRate: percent(reviews.length, serviceTimes), commentTimes: reviews.length, serviceTimes },
          praise: summariseReviews(reviews, configType),
        },
      },
      { count },
    )
  })
}
