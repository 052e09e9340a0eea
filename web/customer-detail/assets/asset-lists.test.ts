import { expect, test } from 'vitest'
import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { CustomerDetail } from '@/core/records/customer'
import { groupNames, listAssets, listCards } from './asset-lists'

const at = 1000
const course = (id: number, more: Partial<CustomerProperty> = {}) =>
  ({ id, isDeposit: 'N', isUnLimitTimes: 'N', times: 1, ...more }) as CustomerProperty
const inPackage = (id: number, packageSerial: string, more = {}) => course(id, { packageId: 7, recordBillId: 70, packageSerial, ...more })
const goods = (id: number, depositTimes: number, more = {}) => course(id, { isDeposit: 'Y', depositTimes, ...more })
const card = (id: number, status: CustomerCard['status'], invalidTime?: number) => ({ id, status, invalidTime }) as CustomerCard

/** Returns a customer's assets and cards as a text. "未使用 1 2+3" is a group with asset 1, and with a package of the assets 2 and 3. */
function read(customer: Partial<CustomerDetail>, seesExpired = true) {
  const groups = listAssets(customer as CustomerDetail, at, seesExpired)
  const { inUse, deleted } = listCards(customer as CustomerDetail, at, seesExpired)
  const ids = (rows: { id: number }[], between: string) => rows.map(({ id }) => id).join(between)
  return [
    ...groups.map(({ key, purchases }) => [groupNames[key], ...purchases.map(({ assets }) => ids(assets, '+'))].join(' ')),
    ...(inUse.length ? [`使用中 ${ids(inUse, ' ')}`] : []),
    ...(deleted.length ? [`已删除 ${ids(deleted, ' ')}`] : []),
  ].join(', ')
}

test.each<[string, CustomerProperty[], string, string?]>([
  [
    'times left, used up, over',
    [course(1), course(2, { times: 0 }), course(3, { invalidTime: at })],
    '未使用 1, 已使用 2, 已过期 3',
    '未使用 1, 已使用 2',
  ],
  ['not over yet', [course(1, { invalidTime: at + 1 })], '未使用 1'],
  ['unlimited', [course(1, { times: 0, isUnLimitTimes: 'Y' })], '未使用 1'],
  [
    'goods: waiting, fetched, waiting beyond their time',
    [goods(1, 2), goods(2, 0), goods(3, 2, { invalidTime: at })],
    '未使用 1 3, 已使用 2',
  ],
  ['goods that were fetched and are over', [goods(1, 0, { invalidTime: at })], '已过期 1', ''],
  [
    'single ones, packages by their first, goods',
    [goods(1, 1), inPackage(2, 'b'), course(3), inPackage(4, 'a'), inPackage(5, 'b', { isDeposit: 'Y', depositTimes: 1 }), course(6)],
    '未使用 3 6 2+5 4 1',
  ],
  ['a package that is partly used', [inPackage(1, 'a'), inPackage(2, 'a', { times: 0 })], '未使用 1, 已使用 2'],
])('assets: %s', (_, propertys, all, withoutExpired = all) => {
  expect([read({ propertys }), read({ propertys }, false)]).toEqual([all, withoutExpired])
})

const some = [card(1, 'NORMAL'), card(2, 'DELETED'), card(3, 'DELETE_CUSTOMER'), card(4, 'NORMAL', at), card(5, 'NORMAL', at + 1)]
test.each<[string, Partial<CustomerDetail>, string, string?]>([
  ['of a customer', { cards: some }, '使用中 1 4 5, 已删除 2', '使用中 1 5, 已删除 2'],
  ['of an invalid customer', { cards: some, isInvalid: 'Y' }, '使用中 3, 已删除 2'],
  ['all deleted', { cards: [card(2, 'DELETED')] }, '已删除 2'],
  ['none', {}, ''],
])('cards: %s', (_, customer, all, withoutExpired = all) => {
  expect([read(customer), read(customer, false)]).toEqual([all, withoutExpired])
})
