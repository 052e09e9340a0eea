import { expect, test } from 'vitest'
import { classChange } from './class-change'

const types = [
  { key: 'VALUE', name: '', children: [{ key: 'A', name: '' }, { key: 'B', name: '' }] },
  { key: 'SKIN', name: '', children: [{ key: 'DRY', name: '' }] },
]

test.each([
  ['another of a type takes the place of hers', ['A'], ['B'], ['A Y', 'B N']],
  ['none of a type takes hers away', ['A', 'DRY'], ['DRY'], ['A Y', 'DRY N']],
  ['a class that nobody gives by hand stays out of it', ['AUTO'], ['DRY'], ['DRY N']],
])('%s', (_, before, now, sent) => {
  expect(classChange(types, before, now).map(({ classifyCode, isClear }) => `${classifyCode} ${isClear}`)).toEqual(sent)
})
