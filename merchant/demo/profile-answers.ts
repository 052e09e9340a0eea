import type { ProfileAnswer } from '@/core/records/profile'
import { forms, type Form } from '../config/forms'
import { hour } from '../salon/time'
import type { Random } from './random'
import type { DemoStep } from './step'

const texts: Record<string, string[]> = {
  过敏原: ['精油、香精', '花粉', '水杨酸'],
  其他说明: ['正在用修护精华，晚上不用面霜', '医生建议少晒太阳', '喜欢安静，护理时不用聊天'],
}

/** Returns a random answer to a question of a form. An empty list means that the customer has skipped the question. */
function createAnswer({ type, title, options = [] }: Form['itemList'][number], random: Random): ProfileAnswer['content'] {
  const choice = () => random.pick(options ?? [])?.value ?? ''
  if (type === 'RADIO' || type === 'RADIO_IMG') return [choice()]
  if (type === 'CHECKBOX' || type === 'CHECKBOX_IMG') return [...new Set([choice(), choice()])]
  if (type === 'TEXT') return random.chance(0.4) ? [random.pick(texts[title] ?? ['无'])] : []
  if (type === 'NUMBER') return [String(random.between(3, 9))]
  return type === 'TIME' ? [`2${random.between(1, 3)}:30`] : []
}

export const addProfileAnswers: DemoStep = ({ customers, answers }, random, now) => {
  for (const { id: customerId, users, createTs, isInvalid } of customers.values()) {
    random.restart(customerId, 4)
    if (!users.length || isInvalid === 'Y' || !random.chance(0.6)) continue
    for (const { id: profileSetId, itemList } of forms.slice(0, random.between(1, 2))) {
      let isAllergic = false
      for (const item of itemList) {
        const answer = createAnswer(item, random)
        if (item.title === '是否有过敏史') isAllergic = answer[0] === '有'
        const content = item.title === '过敏原' ? (isAllergic ? [random.pick(texts[item.title]!)] : []) : answer
        const { profileItemId } = item
        const lastUpdateTs = Math.min(createTs + hour, now)
        if (content.length) answers.add({ customerId, profileSetId, profileItemId, content, isScan: 'N', lastUpdateTs })
      }
    }
  }
}
