import { readFigure } from '@/core/format/values'
import { toImageUrl } from '@/core/images'
import type { ListedReview } from '@/core/records/review'

export const grades = ['GOOD', 'MEDIUM', 'BAD'] as const

/**
 * Returns the score (0 to 5), or the grade with the name and icon that it had when the review was written. Returns an empty object if the
 * customer wasn't asked for a rating.
 */
export function readRating({ content, assessment }: ListedReview): { score?: number; text?: string; icon?: string } {
  const [form] = content ?? []
  if (!form) return {}
  if (form.type === 'score') return readScore(assessment)
  const grade = grades.findIndex(each => each === assessment)
  if (grade < 0) return { text: '--' }
  return { text: form.txtMap?.[grade] ?? '', icon: toImageUrl(`v15/score/comment_theme${form.iconTheme}_icon${grade + 1}.png`) }
}

const readScore = (hundredths?: number | string): { score?: number; text?: string } => {
  const score = readFigure(hundredths)
  return score === undefined ? { text: '--' } : { score: score / 100 }
}

export const staffNames = ({ propertyHistorys }: ListedReview) =>
  (propertyHistorys ?? [])
    .flatMap(({ billDetail }) => billDetail?.users ?? [])
    .map(({ name }) => name)
    .join('、')
