import { expect, test } from 'vitest'
import { trackChoices } from '@/core/merge-changes'
import { listClassChanges } from './class-change'

const types = [
  {
    key: 'VALUE',
    name: '',
    children: [
      { key: 'A', name: '' },
      { key: 'B', name: '' },
    ],
  },
  { key: 'SKIN', name: '', children: [{ key: 'DRY', name: '' }] },
]

test.each([
  ['another class of the same type replaces the old one', ['A'], ['B'], ['A Y', 'B N']],
  ['a deselected class is removed, the others are not sent', ['A', 'DRY'], ['DRY'], ['A Y']],
  ['a class that is set automatically is not sent', ['AUTO'], ['DRY'], ['DRY N']],
])('%s', (_, before, now, sent) => {
  expect(listClassChanges(types, trackChoices(before)(now), now).map(({ classifyCode, isClear }) => `${classifyCode} ${isClear}`)).toEqual(
    sent,
  )
})
