import { expect, test } from 'vitest'
import { useListChoice } from './use-list-choice'

const options = { checkMore: true, canCancel: true, checkDisabled: true, disabledData: [], defaultData: null }

test.each([
  [[11, 99], [11], 11],
  [99, [], ''],
])('of the preset %j only what is still in the list counts', (defaultData, several, one) => {
  const entries = () => [{ id: 11, name: '徐汇店' }, { id: 12, name: '静安店' }]
  const many = useListChoice({ ...options, defaultData }, entries)
  expect([many.count.value, many.read()]).toEqual([several.length, several])
  expect(useListChoice({ ...options, defaultData, checkMore: false }, entries).read()).toBe(one)
})
