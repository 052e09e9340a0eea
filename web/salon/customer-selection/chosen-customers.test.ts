import { expect, test } from 'vitest'
import { toBatchQuery, useChosenCustomers, type ChosenCustomers } from './chosen-customers'

const search = {
  shopIds: [11],
  pageNum: 3,
  pageSize: 20,
  tags: 'QUIET,LIGHT',
  stageCodes: ['MEMBER'],
  invalidCustomer: 'N',
  adviserNos: '',
}

test.each<[ChosenCustomers['mode'], object, object]>([
  ['N', search, { customerIds: [5, 7] }],
  ['H', search, { shopIds: '11', tags: 'QUIET,LIGHT', stageCodes: 'MEMBER', invalidCustomer: 'N', excludeCustomerIds: [5, 7] }],
  ['Y', search, { tags: ['QUIET', 'LIGHT'], stageCodes: ['MEMBER'], invalidCustomer: 'N', isAll: 'Y' }],
  ['Y', { ...search, customerIds: 9 }, { customerIds: [9], isAll: 'Y' }],
  ['Y', { tags: ['QUIET'], isAll: 'N' }, { tags: ['QUIET'], isAll: 'Y' }],
])('mode %s of %j', (mode, found, sent) => expect(toBatchQuery({ mode, ids: mode === 'Y' ? [] : [5, 7], count: 2 }, found)).toEqual(sent))

test('selects some, all, and all except some, and restores the selection', () => {
  const { chosen, selectCustomers, selectAll, isSelected } = useChosenCustomers(() => 45)
  selectCustomers([1, 2, 3], true)
  expect(chosen.value).toEqual({ mode: 'N', ids: [1, 2, 3], count: 3 })
  selectAll(true)
  expect(chosen.value).toEqual({ mode: 'Y', ids: [], count: 45 })
  selectCustomers([4, 5], false)
  expect([chosen.value, isSelected(4), isSelected(6)]).toEqual([{ mode: 'H', ids: [4, 5], count: 43 }, false, true])
  selectCustomers([4, 5], true)
  expect(chosen.value.mode).toBe('Y')
  selectAll(false)
  expect(chosen.value.ids).toEqual([1, 2, 3])
})

test('excluding all customers selects none', () => {
  const { chosen, selectCustomers, selectAll } = useChosenCustomers(() => 2)
  selectAll(true)
  selectCustomers([1, 2], false)
  expect(chosen.value).toEqual({ mode: 'N', ids: [], count: 0 })
})
