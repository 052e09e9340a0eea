import { expect, test } from 'vitest'
import type { PropertyType, Service } from '@/core/records/items'
import { listCategories, matchesOffer, toggleOffer, type Offer } from './categories'

const service = (id: number, typeNo: string, status = 'NORMAL') =>
  ({ id, no: `S${id}`, name: `护理${id}`, typeNo, status, price: 100 }) as Service
const types = [
  { no: 'FACE', name: '面部', type: 'SERVICE' },
  { no: 'HOME', name: '家居', type: 'GOODS' },
  { no: 'NEW', name: '新品', type: 'SERVICE' },
] as PropertyType[]
const left = { propertyId: 7, name: '补水', price: 50 }

test("lists the caller's tab first, and leaves out empty categories", () => {
  const services = [service(1, 'FACE'), service(2, 'FACE', 'DISABLED'), service(3, 'HOME')]
  const brief = (extra?: Parameters<typeof listCategories>[2]) =>
    listCategories(services, types, extra).map(({ name, offers }) => `${name} ${offers.map(each => each.id ?? each.propertyId)}`)
  expect(brief()).toEqual(['面部 1'])
  expect(brief({ name: '项目结余', property: [] })).toEqual(['面部 1'])
  expect(brief({ name: '项目结余', property: [left] })).toEqual(['项目结余 7', '面部 1'])
  expect(listCategories([], types)).toEqual([])
})

test('adds and removes entries without changing the others', () => {
  const before = [
    { id: 1, num: 3 },
    { id: 9, num: 1 },
  ]
  const offer: Offer = service(1, 'FACE')
  const without = toggleOffer(before, offer)
  expect(without).toEqual([{ id: 9, num: 1 }])
  expect(toggleOffer(without, offer)[1]).toEqual({ id: 1, no: 'S1', name: '护理1', shortName: '护理1', isAdd: 'Y', price: 100 })
  expect(toggleOffer(without, left)[1]).toEqual({ name: '补水', shortName: '补水', isAdd: 'Y', price: 50, propertyId: 7 })
  expect([{ propertyId: 7 }, { propertyId: 7, id: 2 }, { id: 7 }].map(matchesOffer({ ...left, id: 2 }))).toEqual([false, true, false])
})
