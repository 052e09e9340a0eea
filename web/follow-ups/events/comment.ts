import { toImageUrl } from '@/core/images'
import type { AssessmentEntry, ServiceAssessment } from '@/core/records/assessment'
import { moneyMultiply } from '@/core/format/money'

const grades = ['GOOD', 'MEDIUM', 'BAD']

/** A score of up to five, out of its hundredths. */
export const scoreOf = ({ value }: AssessmentEntry) => moneyMultiply(Number(value) || 0, 0.01)

/** What the customer thought of it all: a score, or a grade in the merchant's own words with its picture. */
export function summaryOf({ assessmentDetail }: ServiceAssessment) {
  const total = assessmentDetail?.find(({ isTotal }) => isTotal === 'Y')
  if (!total) return undefined
  if (total.type === 'score') return { score: scoreOf(total) }
  const grade = grades.indexOf(String(total.value))
  const icon = toImageUrl(`v15/score/comment_theme${total.iconTheme}_icon${grade + 1}.png`)
  return { text: total.txtMap?.[grade] ?? '--', icon: grade < 0 ? undefined : icon }
}

export const textOf = ({ value }: AssessmentEntry) => (Array.isArray(value) ? value.join() : String(value ?? '')) || '--'
