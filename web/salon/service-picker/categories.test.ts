import { expect, test } from 'vitest'
import type { PropertyType, Service } from '@/core/records/items'
import { categoriesOf, isOffer, toggle, type Offer } from './categories'

const service = (id: number, typeNo: string, status = 'NORMAL') => ({ id, no: `S${id}`, name: `护理${id}`, typeNo, status, price: 100 }) as Service
const types = [
  { no: 'FACE', name: '面部', type: 'SERVICE' }, { no: 'HOME', name: '家居', type: 'GOODS' }, { no: 'NEW', name: '新品', type: 'SERVICE' },
] as PropertyType[]
const left = { propertyId: 7, name: '补水', price: 50 }

test('a tab for each category that has something to offer, the own one first', () => {
  const services = [service(1, 'FACE'), service(2, 'FACE', 'DISABLED'), service(3, 'HOME')]
  const brief = (extra?: Parameters<typeof categoriesOf>[2]) =>
    categoriesOf(services, types, extra).map(({ name, offers }) => `${name} ${offers.map(each => each.id ?? each.propertyId)}`)
  expect(brief()).toEqual(['面部 1'])
  expect(brief({ name: '项目结余', property: [] })).toEqual(['面部 1'])
  expect(brief({ name: '项目结余', property: [left] })).toEqual(['项目结余 7', '面部 1'])
  expect(categoriesOf([], types)).toEqual([])
})

test('a tap adds or takes away; what was chosen before keeps its fields', () => {
  const before = [{ id: 1, num: 3 }, { id: 9, num: 1 }]
  const offer: Offer = service(1, 'FACE')
  const without = toggle(before, offer)
  expect(without).toEqual([{ id: 9, num: 1 }])
  expect(toggle(without, offer)[1]).toEqual({ id: 1, no: 'S1', name: '护理1', shortName: '护理1', isAdd: 'Y', price: 100 })
  expect(toggle(without, left)[1]).toEqual({ name: '补水', shortName: '补水', isAdd: 'Y', price: 50, propertyId: 7 })
  expect([{ propertyId: 7 }, { propertyId: 7, id: 2 }, { id: 7 }].map(isOffer({ ...left, id: 2 }))).toEqual([false, true, false])
})
