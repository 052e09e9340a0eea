import { reactive } from 'vue'
import { expect, it } from 'vitest'
import { copyOf, deepCopyWithoutValues, formatDuration, isEmptyObject, isYes, readFigure, uuid, withUnit } from './values'

it.each<[string, unknown, unknown]>([
  ['a number with a unit', withUnit(12345.5, '位'), '12,345.5位'],
  ['a missing number', withUnit(undefined, '%'), '--'],
  ['a figure sent as text', ['43%', 7, 'null', '', undefined].map(readFigure), [43, 7, undefined, undefined, undefined]],
  ['a duration', formatDuration(3661), '1 小时 1 分钟 1 秒 '],
  ['a day and more', formatDuration(90_061), '1 天 1 小时 1 分钟 1 秒 '],
  ['no duration', formatDuration(0), ''],
  ['an empty record', isEmptyObject({}), true],
  ['an empty list', isEmptyObject([]), false],
  ['a text', isEmptyObject('x'), true],
  ['null', isEmptyObject(null), true],
  ['y', isYes('y'), true],
  ['true', isYes(true), false],
])('%s', (_, result, expected) => expect(result).toEqual(expected))

it('makes identifiers that differ and are marked as random', () => {
  const made = new Set(Array.from({ length: 500 }, uuid))
  expect(made.size).toBe(500)
  for (const id of made) expect(id).toMatch(/^[\da-f]{14}4[\da-f]{4}[89ab][\da-f]{16}$/)
})

it('copies records, with or without their values', () => {
  const date = new Date()
  const record = reactive({ value: 1, inner: { value: 2, b: [{ value: 3, date }] }, none: null })
  const copy = copyOf(record)
  record.inner.b[0]!.value = 4
  expect(copy).toEqual({ value: 1, inner: { value: 2, b: [{ value: 3, date }] }, none: null })
  expect(deepCopyWithoutValues(record)).toEqual({ inner: { b: [{ date }] }, none: null })
  expect(() => deepCopyWithoutValues(undefined as never)).toThrow('error arguments')
})
