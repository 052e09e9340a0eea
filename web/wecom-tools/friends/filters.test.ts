import { expect, test } from 'vitest'
import { noTags, readLastFilter, readPreset, toQuery, type FriendFilter } from './filters'

const classes = [
  { code: 'MEMBER', typeCode: 'STAGE' },
  { code: 'VALUE_A', typeCode: 'VALUE' },
] as never
const query = (filter: Partial<FriendFilter>) => toQuery({ sort: 0, keyword: '', tags: noTags(), ...filter }, 'xu', classes)
const order = { orderColumn: 'LAST_SERVICE_TIME', orderSorts: 'ASC' }
const tags = { classes: ['MEMBER', 'VALUE_A'], tags: ['QUIET', 'EVENING'], weComTags: ['et_1'] }

test('the query contains the shop or the user, and tags only for linked contacts', () => {
  expect(query({})).toEqual({ weComUserId: 'xu', ...order })
  expect(query({ shopId: 11, isLinked: 'Y', tags })).toEqual({
    shopId: 11,
    isBind: 'Y',
    stage: 'MEMBER',
    classifyCodes: 'VALUE_A',
    qyrTags: 'QUIET,EVENING',
    weComTags: 'et_1',
    ...order,
  })
  expect(query({ tags, hasLeft: 'Y' })).toEqual({ weComUserId: 'xu', deletedStatus: 'Y', ...order })
})

test('the list opens with the filter of a link on the home page, or with the last one', () => {
  expect(readPreset('unbind')).toEqual({ isLinked: 'N' })
  expect(readPreset('total')).toEqual({})
  expect(readLastFilter({ isBind: 'Y', deletedStatus: 'N', shopId: 3 })).toEqual({ shopId: 3, hasLeft: 'N' })
})
