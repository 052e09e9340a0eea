import { moneyMultiply } from '@/core/format/money'
import { toImageUrl } from '@/core/images'
import type { ListedAssessment } from '@/core/records/assessment'
import type { EpochMs } from '@/core/wire'

export const grades = ['GOOD', 'MEDIUM', 'BAD'] as const

/** What the customer thought: a score of up to five, or a grade by the name and the picture that it had then. */
export function verdictOf({ content, assessment }: ListedAssessment): { score?: number; text?: string; icon?: string } {
  const [form] = content ?? []
  if (!form) return {}
  if (form.type === 'score') return { score: moneyMultiply(Number(assessment) || 0, 0.01) }
  const grade = grades.findIndex(each => each === assessment)
  if (grade < 0) return { text: String(assessment ?? '') }
  return { text: form.txtMap?.[grade] ?? '', icon: toImageUrl(`v15/score/comment_theme${form.iconTheme}_icon${grade + 1}.png`) }
}

export const staffOf = ({ propertyHistorys }: ListedAssessment) =>
  (propertyHistorys ?? []).flatMap(({ billDetail }) => billDetail?.users ?? []).map(({ name }) => name).join('、')

const minute = 60_000
const spans: [text: string, length: number, most: number][] = [
  ['月前', 43_200 * minute, 12],
  ['天前', 1440 * minute, 30],
  ['小时前', 60 * minute, 23],
  ['分钟前', minute, 59],
]

/** How long ago a review was written; a month has thirty days, a year twelve of them. */
export function ageText(time: EpochMs, now: EpochMs) {
  const age = now - time
  if (age < minute) return '刚刚'
  for (const [text, length, most] of spans) {
    const count = Math.floor(age / length)
    if (count >= 1 && count <= most) return count + text
  }
  return `${Math.floor(age / (518_400 * minute))}年前`
}
