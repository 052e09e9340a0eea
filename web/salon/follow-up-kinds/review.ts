import { copyOf, readFigure } from '@/core/format/values'
import { toImageUrl } from '@/core/images'
import type { CustomerEvent } from '@/core/records/event'
import { visitReview, type ReviewAnswer, type VisitReview } from '@/core/records/review'
import { commonSorts, type EventKind } from './event-kind'
import { dayFact, type TodoKind } from './todo-kind'

const grades = ['GOOD', 'MEDIUM', 'BAD']

/** Converts the score of an answer to points: 4.5 for 450. */
export function getScore({ value }: ReviewAnswer) {
  const hundredths = Array.isArray(value) ? undefined : readFigure(value)
  return hundredths === undefined ? undefined : hundredths / 100
}

/**
 * Returns the customer's overall rating. If `score` is set, it is the rating in points, and `text` has no meaning. Otherwise, `text` is the
 * merchant's name for the chosen grade, and `icon` is the grade's picture.
 */
export function getOverallRating({ assessmentDetail }: VisitReview) {
  const overall = assessmentDetail?.find(({ isTotal }) => isTotal === 'Y')
  if (!overall) return undefined
  if (overall.type === 'score') return { score: getScore(overall), text: '--' }
  const grade = grades.indexOf(String(overall.value))
  const icon = toImageUrl(`v15/score/comment_theme${overall.iconTheme}_icon${grade + 1}.png`)
  return { text: overall.txtMap?.[grade] ?? '--', icon: grade < 0 ? undefined : icon }
}

/** Returns the review that an event is about. Reads a copy of the event's data, because `visitReview` changes its argument. */
export const reviewOfEvent = ({ ext }: CustomerEvent) => visitReview(copyOf({ ...ext }), true)

/** Kind of event: a customer's bad review, to be discussed with the customer and the employees. */
export const reviewEvent: EventKind = {
  hint: '服务评价事件中, 记录了服务后点评差评的顾客，你需要对这些顾客/服务员工做回访啦~你可以在事件详情中记录与顾客、员工的沟通反馈，以便更好的服务顾客哦',
  sorts: commonSorts,
  showsAge: true,
  summarize(event) {
    const review = reviewOfEvent(event)
    const rating = getOverallRating(review)
    const staff = (review.serviceDetail ?? []).flatMap(({ billDetail }) => billDetail?.users ?? []).map(({ name }) => name)
    return [rating && (rating.score === undefined ? rating.text : `${rating.score}分`), [...new Set(staff)].join('、')]
      .filter(Boolean)
      .join('　')
  },
  findSymbol(event) {
    const rating = getOverallRating(reviewOfEvent(event))
    return rating?.score === undefined ? { picture: rating?.icon } : { icon: 'star-filled' }
  },
}

export const reviewTodo: TodoKind = {
  title: '顾客当日有服务评价',
  isRecord: true,
  facts: dayFact,
  event: 'always',
  links: ({ assessmentId: id }) => [{ opens: 'review', text: '查看服务评价', id }],
}
