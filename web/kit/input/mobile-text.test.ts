import { expect, test } from 'vitest'
import { formatMobile } from './mobile-text'

test.each([
  ['138 0000 0003', '13800000003'],
  ['+86 138-0000-0003', '13800000003'],
  ['008613800000003', '13800000003'],
  ['8613800000003', '13800000003'],
  ['+1 (415) 555-0100', '4155550100'],
  ['138000000031', '13800000003'],
  ['+86 138-0000-000', '+861380000000'],
  ['电话：138 0000 0003', '13800000003'],
  ['Anna Li 2', 'Anna Li 2'],
  ['A1380000000', 'A1380000000'],
  ['顾清扬 ', '顾清扬 '],
  ['138*0000003', '138*0000003'],
])('%s becomes %s', (typed, formatted) => {
  expect(formatMobile(typed)).toBe(formatted)
  let text = ''
  for (const character of typed) text = formatMobile(text + character)
  expect(text).toBe(formatted)
})
