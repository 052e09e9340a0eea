import { expect, it } from 'vitest'
import {
  clampDecimal,
  correctTypedAmount,
  isAlphanumeric,
  isFourDigitCode,
  isMoneyAmount,
  isNonNegativeInteger,
  isPositiveInteger,
  isSignedDecimal,
} from './validate'

it.each([
  [isAlphanumeric, ['', 'aB9', 12], ['a-b', '中']],
  [isNonNegativeInteger, ['0', '007'], ['', '1.0', '-1']],
  [isSignedDecimal, ['+1', '-1.25'], ['1.', '.5', 'a']],
  [isPositiveInteger, ['00', '10', 1], ['0', 0, '']],
  [isMoneyAmount, ['1', '1.2', '1.25'], ['1.', '1.255', '-1']],
  [isFourDigitCode, ['0123'], ['123', '12345', '123a']],
])('%o', (check, right, wrong) => {
  expect(right.filter(text => !check(text))).toEqual([])
  expect(wrong.filter(text => check(text))).toEqual([])
})

it.each<[string | number, number, number, string | number]>([
  ['12.345', 2, 100, '12.34'],
  ['12.', 2, 100, '12.'],
  ['.5', 2, 100, '0.5'],
  ['150.5', 2, 100, 100],
  ['99.99', 2, 50, 50],
  ['abc', 2, 100, ''],
  ['.', 2, 100, ''],
  ['12a', 2, 100, 12],
  ['-5', 2, 100, 0],
  ['-5.5', 2, 100, 0],
  ['1.5e3', 2, 100, '1.5'],
  ['150', 2, 100, 100],
  ['7.5', 2, 100, '7.5'],
  ['7.25', 1, 100, '7.2'],
  ['7.5', 0, 100, 7],
  ['123456.78', 2, 999999, '123456.78'],
  ['12', 2, NaN, 12],
])('clamps %s to %i decimals and at most %i', (value, decimals, maximum, amount) => {
  expect(clampDecimal(value, decimals, maximum)).toBe(amount)
})

it.each([
  ['.5', '0.5'],
  ['5。25', '5.25'],
  ['1.255', '1.25'],
  ['100000000', '99999999'],
])('corrects %s to %s while it is typed', (keys, amount) => {
  expect([...keys].reduce((text, key) => correctTypedAmount(text + key), '')).toBe(amount)
})
