import { expect, test } from 'vitest'
import type { ConsultFormItem } from '@/core/records/consultation'
import { readAnswer, sumAmounts } from './consultation'

test('totals of bought and other items', () => {
  const items = [
    ['SUCCESS', 12345],
    ['SUCCESS', 100],
    ['OPEN', 5000],
  ].map(([status, amount]) => ({ status, amount }))
  expect(sumAmounts({ propertyList: items as never })).toEqual({ bought: 12445, notBought: 5000 })
})

const options = [
  { value: 1, option: '干性' },
  { value: 2, option: '油性' },
]
test.each<[Partial<ConsultFormItem>, object | undefined]>([
  [{ type: 'TEXT', content: ['好'] }, { text: '好' }],
  [{ type: 'TEXT', content: [''] }, undefined],
  [{ type: 'DATE', id: -1, content: ['2026-01-01'] }, undefined],
  [{ type: 'RADIO', content: ['2'], options }, { text: '油性' }],
  [{ type: 'CHECKBOX', content: [2, 9, 1], options }, { text: '油性, 干性' }],
  [{ type: 'CHECKBOX_IMG', content: [1], options }, { pictures: [options[0]] }],
])('%j', (item, answer) => expect(readAnswer({ id: 1, title: '', ...item } as ConsultFormItem)).toEqual(answer))
