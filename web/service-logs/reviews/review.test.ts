import { expect, it } from 'vitest'
import { ageText } from './review'

const [minute, hour, day] = [60_000, 3_600_000, 86_400_000]

it.each([
  [-5 * minute, '刚刚'], [59 * minute, '59分钟前'], [hour, '1小时前'], [day - minute, '23小时前'], [day, '1天前'],
  [29 * day, '29天前'], [30 * day, '1月前'], [365 * day, '12月前'], [390 * day, '1年前'],
])('%i: %s', (age, text) => expect(ageText(0, age)).toBe(text))
