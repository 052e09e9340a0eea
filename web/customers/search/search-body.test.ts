import { expect, test } from 'vitest'
import { searchBody, type SearchFor } from './search-body'

const plain = { orderSorts: 'asc', module: null, orderShopId: -1 }

test.each<[string, Partial<SearchFor>, string, object]>([
  ['a name', {}, '林', { ...plain, queryParam: '林' }],
  [
    'who gets a gift, in a shop',
    { searchEntrance: 'GIFT', shopId: 12 },
    '林',
    { ...plain, module: 'GIFT', orderShopId: 12, shopIds: [12], queryParam: '林' },
  ],
  ['who gets a gift, anywhere', { searchEntrance: 'GIFT' }, '林', { ...plain, module: 'GIFT', queryParam: '林' }],
  ['who is to be bound, among some', { forBinding: true, cIds: [5, 9] }, '', { ...plain, customerIds: [5, 9], isWeCom: 'Y' }],
  ['who is to be bound, by name', { forBinding: true, cIds: [5, 9] }, '林', { ...plain, isBindingWecom: 'N', queryParam: '林' }],
  [
    'who brings others',
    { searchEntrance: 'INVITATION', invitersFirst: true, onlyInvite: true },
    '林',
    { orderSorts: 'desc', module: 'INVITATION', orderShopId: -1, isInvitor: 'Y', queryParam: '林' },
  ],
  [
    'who is booked, in the region',
    { searchEntrance: 'RESERVATION', shopId: 3, isDataAccess: 'Y' },
    '林',
    { ...plain, module: 'RESERVATION', orderShopId: 3, isDataAccess: 'Y', queryParam: '林', regionQuery: 'N' },
  ],
])('%s', (_, search, keyword, body) => expect(searchBody({ sceneForm: '', ...search }, keyword, true)).toEqual(body))
