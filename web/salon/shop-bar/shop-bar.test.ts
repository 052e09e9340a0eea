// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import type { ManagerRole } from '@/core/records/staff'
import { provideServices } from '@/core/services'
import { createStorage } from '@/core/storage'
import { getBarLabel } from './label'
import { shopsFor, startSelection, type ShopBarSelection } from './start-selection'

const db = createStorage()
beforeEach(() => {
  localStorage.clear()
  provideServices({ db })
})

const shops = [11, 12, 13].map(id => ({ id, name: `${id}店` }))
type Start = Parameters<typeof startSelection>[0]

test.each<[string, Partial<Start>, number | undefined]>([
  ["the user's own shop", { user: { shopId: 12 } }, 12],
  ['the requested shop', { user: { shopId: 12 }, wanted: 13 }, 13],
  ['the first assigned shop', { assigned: [13, 12] }, 13],
  ['the first visible shop, if another one is requested', { assigned: [12, 13], wanted: 11 }, 12],
  ["the previous shop, if the requested one doesn't exist", { wanted: 99, current: shops[2] }, 13],
  ['the first of all', {}, 11],
  ['the defaults of the page', { defaults: { shop: [shops[1]!] } }, 12],
  ["the user's own shop, even if the configuration doesn't contain it", { user: { shopId: 99 }, assigned: [99] }, 99],
  ['none', { assigned: [99] }, undefined],
])('starts with %s', (_, given, id) => {
  const start = { user: {}, assigned: [], ...given }
  expect(startSelection({ ...start, shops: shopsFor(shops, start.assigned) })?.shop[0]?.id).toBe(id)
})

test('a stored selection applies as long as its shops are assigned to the user', () => {
  const start = { shops, user: {}, cache: 'RANKING' }
  db.setItem('RANKING', { shop: [shops[2]], department: [], user: [] })
  expect(startSelection({ ...start, assigned: [12, 13] })?.shop).toEqual([shops[2]])
  expect(startSelection({ ...start, assigned: [12] })?.shop).toEqual([shops[1]])
  expect(db.getItem('RANKING')).toBeNull()
})

const three: ShopBarSelection = {
  shop: shops,
  department: [{ no: 'FACE', name: '美容部' }],
  user: [
    { id: 1, name: '欧阳若兰一位名字特别长的' },
    { id: 2, name: '苏' },
  ],
}
const one = { ...three, shop: shops.slice(0, 1) }

test.each<[number, ManagerRole | '', ShopBarSelection, object, string]>([
  [1, 'SHOP', one, {}, '11店-美容部'],
  [1, '', one, { showDep: false }, '11店'],
  [1, 'FIRST', one, {}, '许知夏'],
  [1, 'SECOND', one, {}, ''],
  [2, 'FIRST', { ...one, user: [] }, {}, '许知夏'],
  [2, 'FIRST', one, { firstShow: false }, ''],
  [2, 'MERCHANT', three, { shopCheckMore: true }, '11店...等3个门店'],
  [2, 'MERCHANT', one, {}, '11店-美容部-欧阳若兰一位名字... ...等'],
  [2, '', one, {}, ''],
])('label of type %i for %s', (type, role, selection, more, text) => {
  const bar = { type, role, selection, userName: '许知夏', showDep: true, shopCheckMore: false, firstShow: true }
  expect(getBarLabel({ ...bar, ...more })).toBe(text)
})
