import { expect, test } from 'vitest'
import { toPickerSearch, type PickFrom } from './use-customer-picker'

test.each<[PickFrom, object]>([
  [
    { searchEntrance: 'INVITATION', invitersFirst: true },
    { orderCloums: 'IS_INVITOR', orderSorts: 'desc', module: 'INVITATION', isDataAccess: 'N' },
  ],
  [
    { searchEntrance: 'INVITATION', currentShopId: 12, onlyInvite: true },
    { orderCloums: 'name', orderSorts: 'asc', module: 'INVITATION', shopIds: [12], isInvitor: 'Y' },
  ],
  [{ searchEntrance: 'GIFT' }, { orderCloums: 'name', orderSorts: 'asc' }],
  [{}, { orderCloums: 'name', orderSorts: 'asc', shopIds: [-1] }],
])('%j', (from, body) => expect(toPickerSearch(from)).toEqual(body))
