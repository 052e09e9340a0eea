import { expect, test } from 'vitest'
import { batchTarget, useChosenCustomers, type ChosenCustomers } from './chosen-customers'

const search = { shopIds: [11], pageNum: 3, pageSize: 20, tags: 'QUIET,LIGHT', stageCodes: ['MEMBER'], invalidCustomer: 'N', adviserNos: '' }

test.each<[ChosenCustomers['mode'], object, object]>([
  ['N', search, { customerIds: [5, 7] }],
  ['H', search, { shopIds: '11', tags: 'QUIET,LIGHT', stageCodes: 'MEMBER', invalidCustomer: 'N', excludeCustomerIds: [5, 7] }],
  ['Y', search, { tags: ['QUIET', 'LIGHT'], stageCodes: ['MEMBER'], invalidCustomer: 'N', isAll: 'Y' }],
  ['Y', { ...search, customerIds: 9 }, { customerIds: [9], isAll: 'Y' }],
  ['Y', { tags: ['QUIET'], isAll: 'N' }, { tags: ['QUIET'], isAll: 'Y' }],
])('mode %s of %j', (mode, found, sent) =>
  expect(batchTarget({ mode, ids: mode === 'Y' ? [] : [5, 7], count: 2 }, found)).toEqual(sent))

test('choosing over pages: some, all, all but some, and back', () => {
  const { chosen, choose, chooseAll, isChosen } = useChosenCustomers(() => 45)
  choose([1, 2, 3], true)
  expect(chosen.value).toEqual({ mode: 'N', ids: [1, 2, 3], count: 3 })
  chooseAll(true)
  expect(chosen.value).toEqual({ mode: 'Y', ids: [], count: 45 })
  choose([4, 5], false)
  expect([chosen.value, isChosen(4), isChosen(6)]).toEqual([{ mode: 'H', ids: [4, 5], count: 43 }, false, true])
  choose([4, 5], true)
  expect(chosen.value.mode).toBe('Y')
  chooseAll(false)
  expect(chosen.value.ids).toEqual([1, 2, 3])
})

test('excluding all customers selects none', () => {
  const { chosen, choose, chooseAll } = useChosenCustomers(() => 2)
  chooseAll(true)
  choose([1, 2], false)
  expect(chosen.value).toEqual({ mode: 'N', ids: [], count: 0 })
})
