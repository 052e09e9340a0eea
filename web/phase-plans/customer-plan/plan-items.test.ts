import { expect, test } from 'vitest'
import type { CustomerCard, CustomerProperty } from '@/core/records/assets'
import type { PickedService } from '@/salon/service-picker/categories'
import { getCardBalance, priceItem, remainingRights, toPlanItems, totalOf } from './plan-items'

const picked: PickedService = { id: 1, no: 'S1', name: '补水', shortName: '补水', isAdd: 'Y', price: 28_050 }

test('items that were chosen before keep their count and price', () => {
  const [item] = toPlanItems([picked])
  expect(item).toMatchObject({ num: 1, inputPrice: 280.5, numPrice: 280.5, priceStr: 280.5 })
  const edited = priceItem(item!, 19_990, 3)
  expect(edited).toMatchObject({ num: 3, inputPrice: 199.9, numPrice: 599.7 })
  const both = toPlanItems([edited, { ...picked, id: 2, price: 0 }])
  expect([both[0], totalOf(both)]).toEqual([edited, 59_970])
  expect([totalOf([]), totalOf([priceItem(edited, 0, 2)])]).toEqual([undefined, 0])
})

test('only courses that can still be used are offered', () => {
  const course = {
    id: 1,
    property: [{ name: '补水' }, { name: '提拉' }],
    times: 3,
    timesTotal: 10,
    totalPrice: 1000,
    isUnLimitTimes: 'N',
    isDeposit: 'N',
    type: 'PURCHASE',
  }
  const courses = [
    course,
    { ...course, id: 2, times: 0 },
    { ...course, id: 3, times: 0, isUnLimitTimes: 'Y' },
    { ...course, id: 4, invalidTime: 5 },
    { ...course, id: 5, isDeposit: 'Y', depositTimes: 0 },
    { ...course, id: 6, isDeposit: 'Y', depositTimes: 2 },
    { ...course, id: 7, type: 'GOODS_BONUS' },
    { ...course, id: 8, isFreeze: 'Y' },
    { ...course, id: 9, invalidStartTime: 15 },
  ] as unknown as CustomerProperty[]
  const rights = remainingRights(courses, 10)
  expect(rights.map(({ propertyId }) => propertyId)).toEqual([1, 3, 6])
  expect(rights[0]).toMatchObject({ name: '补水、提拉', price: 100 })
})

test('deleted and expired cards don’t count towards the balance', () => {
  const cards = [
    { balance: 300 },
    { balance: 50, invalidTime: 20, status: 'DELETE_CUSTOMER' },
    { balance: 20, invalidTime: 5 },
    { balance: 7, status: 'DELETED' },
  ] as CustomerCard[]
  expect([getCardBalance(cards, 10), getCardBalance(cards.slice(2), 10), getCardBalance([], 10)]).toEqual([350, 0, undefined])
})
