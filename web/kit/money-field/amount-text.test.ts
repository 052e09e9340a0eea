import { expect, test } from 'vitest'
import { groupDigits } from '@/core/format/values'
import { parseFen, readAmount, toAmountText } from './amount-text'

test.each([
  ['1234.5', '1234.5', 123450],
  ['¥ 12,345.67', '12345.67', 1234567],
  ['１２。５', '12.5', 1250],
  ['0.29', '0.29', 29],
  ['1.15', '1.15', 115],
  ['.5', '.5', 50],
  ['12.', '12.', 1200],
  ['0', '0', 0],
  ['9999999999999.99', '9999999999999.99', 999999999999999],
  ['', '', undefined],
  ['.', '.', undefined],
  ['1.005', undefined],
  ['1.2.3', undefined],
  ['1e3', undefined],
  ['一百', undefined],
])('reads the typed text "%s"', (typed, text, fen?: number) => {
  expect(readAmount(typed)).toBe(text)
  if (text !== undefined) expect(parseFen(text)).toBe(fen)
})

test.each([
  [0, '0'],
  [29, '0.29'],
  [1234567, '12,345.67'],
  [123456789000, '1,234,567,890'],
  [-20000, '-200'],
  [-12345600, '-123,456'],
  [null, ''],
])('shows %s fen as "%s"', (fen, text) => expect(groupDigits(toAmountText(fen))).toBe(text))
