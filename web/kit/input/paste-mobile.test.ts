import { expect, test } from 'vitest'
import { toMobileDigits } from './paste-mobile'

test.each([
  ['138 0000 0003', '13800000003'],
  ['+86 138-0000-0003', '13800000003'],
  ['008613800000003', '13800000003'],
  ['8613800000003', '13800000003'],
  ['+1 (415) 555-0100', '4155550100'],
  ['13800000003', '13800000003'],
])('%s is %s', (text, digits) => expect(toMobileDigits(text)).toBe(digits))
