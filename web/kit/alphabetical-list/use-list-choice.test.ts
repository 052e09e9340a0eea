import { expect, test } from 'vitest'
import { useListChoice } from './use-list-choice'

const options = { checkMore: true, canCancel: true, checkDisabled: true, disabledData: [], defaultData: null }

test.each([
  [[11, 99], [11], 11],
  [99, [], ''],
])('ignores ids of the initial choice %j that are no longer in the list', (defaultData, several, one) => {
  const entries = () => [
    { id: 11, name: '徐汇店' },
    { id: 12, name: '静安店' },
  ]
  const multiple = useListChoice({ ...options, defaultData }, entries)
  expect([multiple.count.value, multiple.getResult()]).toEqual([several.length, several])
  expect(useListChoice({ ...options, defaultData, checkMore: false }, entries).getResult()).toBe(one)
})
