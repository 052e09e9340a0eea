import { expect, it } from 'vitest'
import type { LogItem } from '@/core/records/service-log'
import { readLogItem } from '@/salon/item-form/log-items'
import { applyAnswers } from './log-draft'

const items = (...titles: string[]) => titles.map((title): LogItem => ({ type: 'text', title })).map(readLogItem)

it.each([
  ['the template is unchanged', ['肤质', '反馈', '反馈'], '干 好 很好'],
  ['a question has moved', ['新问题', '肤质', '反馈'], ' 干 很好'],
  ['a question was removed', ['反馈'], '好'],
])('restores answers when %s', (_, titles, answers) => {
  const changed = items('肤质', '反馈', '反馈').map((item, place) => ({ ...item, place, answer: [['干', '好', '很好'][place]!] }))
  expect(
    applyAnswers(items(...titles), changed)
      .map(({ answer }) => answer.join())
      .join(' '),
  ).toBe(answers)
})

it('leaves out options that are no longer offered', () => {
  const skin = (...options: string[]) => [readLogItem({ type: 'radio', title: '肤质', options })]
  const changed = [{ ...skin('干', '油')[0]!, place: 0, answer: ['干'] }]
  expect(applyAnswers(skin('干性', '油'), changed)[0]!.answer).toEqual([])
  expect(applyAnswers(skin('干'), changed)[0]!.answer).toEqual(['干'])
})
