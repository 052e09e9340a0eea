import { moneyMultiply } from '@/core/format/money'
import { toImageUrl } from '@/core/images'
import type { ListedReview } from '@/core/records/review'

export const grades = ['GOOD', 'MEDIUM', 'BAD'] as const

/** What the customer thought: a score of up to five, or a grade by the name and the picture that it had then. */
export function verdictOf({ content, assessment }: ListedReview): { score?: number; text?: string; icon?: string } {
  const [form] = content ?? []
  if (!form) return {}
  if (form.type === 'score') return { score: moneyMultiply(Number(assessment) || 0, 0.01) }
  const grade = grades.findIndex(each => each === assessment)
  if (grade < 0) return { text: String(assessment ?? '') }
  return { text: form.txtMap?.[grade] ?? '', icon: toImageUrl(`v15/score/comment_theme${form.iconTheme}_icon${grade + 1}.png`) }
}

export const staffOf = ({ propertyHistorys }: ListedReview) =>
  (propertyHistorys ?? []).flatMap(({ billDetail }) => billDetail?.users ?? []).map(({ name }) => name).join('、')
