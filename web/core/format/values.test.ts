import { reactive } from 'vue'
import { expect, it } from 'vitest'
import { pxUtils } from './px-utils'
import { copyOf, deepCopy, formatDuration, isEmptyObject, isYes, uuid } from './values'

it.each<[string, unknown, unknown]>([
  ['a duration', formatDuration(3661), '1 小时 1 分钟 1 秒 '],
  ['a day and more', formatDuration(90_061), '1 天 1 小时 1 分钟 1 秒 '],
  ['no duration', formatDuration(0), ''],
  ['an empty record', isEmptyObject({}), true],
  ['an empty list', isEmptyObject([]), false],
  ['a text', isEmptyObject('x'), true],
  ['null', isEmptyObject(null), true],
  ['y', isYes('y'), true],
  ['true', isYes(true), false],
  ['no length', pxUtils.px2rem(0), '0'],
  ['a length', pxUtils.px2rem('75px'), '2rem'],
  ['a long length', pxUtils.px2rem(10), '0.266667rem'],
  ['a length back', pxUtils.rem2px('2rem'), '75px'],
  ['grouped figures', pxUtils.thousandth(-1234567.8912), '-1,234,567.8912'],
  ['few figures', pxUtils.thousandth('123'), '123'],
  ['a filled field', pxUtils.getOtherValue(2, 'id', [{ id: '2', name: '' }, { id: 2, name: 'B' }], 'name'), 'B'],
  ['an empty field', pxUtils.getOtherValue(2, 'id', [{ id: '2', name: '' }], 'name'), ''],
  ['no such element', pxUtils.getOtherValue(3, 'id', [{ id: 2 }], 'name'), undefined],
])('%s', (_, result, expected) => expect(result).toBe(expected))

it('makes identifiers that differ and are marked as random', () => {
  const made = new Set(Array.from({ length: 500 }, uuid))
  expect(made.size).toBe(500)
  for (const id of made) expect(id).toMatch(/^[\da-f]{14}4[\da-f]{4}[89ab][\da-f]{16}$/)
})

it('copies records, with or without their values', () => {
  const date = new Date()
  const record = reactive({ value: 1, inner: { value: 2, b: [{ value: 3, date }] }, none: null })
  const copy = copyOf(record)
  record.inner.b[0].value = 4
  expect(copy).toEqual({ value: 1, inner: { value: 2, b: [{ value: 3, date }] }, none: null })
  expect(deepCopy(record)).toEqual({ inner: { b: [{ date }] }, none: null })
  expect(() => deepCopy(undefined as never)).toThrow('error arguments')
})
