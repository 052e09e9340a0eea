import { expect, it } from 'vitest'
import type { LogItem } from '@/core/records/service-log'
import { readLogItem } from '@/salon/item-form/log-items'
import { withAnswers } from './kept-draft'

const items = (...titles: string[]) => titles.map((title): LogItem => ({ type: 'text', title })).map(readLogItem)

it.each([
  ['the template is as it was', ['肤质', '反馈', '反馈'], '干 好 很好'],
  ['a question has moved', ['新问题', '肤质', '反馈'], ' 干 很好'],
  ['a question is gone', ['反馈'], '好'],
])('what was typed comes back when %s', (_, titles, answers) => {
  const kept = { answers: items('肤质', '反馈', '反馈').map((item, place) => ({ ...item, answer: [['干', '好', '很好'][place]!] })) }
  expect(withAnswers(items(...titles), kept).map(({ answer }) => answer.join()).join(' ')).toBe(answers)
})

it('what can’t be chosen any more is open again', () => {
  const skin = (...options: string[]) => [readLogItem({ type: 'radio', title: '肤质', options })]
  const kept = { answers: [{ ...skin('干', '油')[0]!, answer: ['干'] }] }
  expect(withAnswers(skin('干性', '油'), kept)[0]!.answer).toEqual([])
  expect(withAnswers(skin('干'), kept)[0]!.answer).toEqual(['干'])
})
