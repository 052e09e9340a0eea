import { expect, test } from 'vitest'
import type { CustomerProperty } from '@/core/records/assets'
import { listBookableBenefits, listBookedItems, readBookingChoice, listItemChanges } from './benefits'
import { timeAt, toMinutes } from './span'

const day = new Date(2026, 11, 23)
const time = (text: string) => timeAt(day, toMinutes(text))

const benefit = (id: number, more: Partial<CustomerProperty> = {}) =>
  ({
    id,
    type: 'PURCHASE',
    times: 2,
    isUnLimitTimes: 'N',
    isMixed: 'N',
    isDeposit: 'N',
    property: [{ id: 1, no: 'S1', name: '补水' }],
    ...more,
  }) as CustomerProperty
const services = [
  { id: 1, name: '补水护理', shortName: '补水' },
  { id: 2, name: '提拉护理' },
]
const now = time('12:00')

test.each<[string, Partial<CustomerProperty>, boolean]>([
  ['begun', { invalidStartTime: now - 1, invalidTime: now + 1 }, true],
  ['not begun', { invalidStartTime: now + 1 }, false],
  ['expired', { invalidTime: now - 1 }, false],
  ['frozen', { isFreeze: 'Y' }, false],
  ['used up', { times: 0 }, false],
  ['used up, without limit', { times: 0, isUnLimitTimes: 'Y' }, true],
  ['goods', { type: 'GOODS_BONUS' as never }, false],
])('whether a course can be booked: %s', (_, more, can) => {
  expect(listBookableBenefits([benefit(5, more)], services, now)).toHaveLength(can ? 1 : 0)
})

test.each<[string, CustomerProperty[]]>([
  ['expired', [benefit(5, { invalidTime: now - 1 })]],
  ['frozen and used up', [benefit(5, { isFreeze: 'Y', times: 0 })]],
  ['exchanged for another service', [benefit(5, { property: [{ id: 2, no: 'S2', name: '提拉' }] })]],
  ['returned', []],
])('a booked service stays when another one is added, although its course is %s', (_, propertys) => {
  const booked = [{ id: 1, no: 'S1', name: '补水', customerPropertyId: 5, type: 'PURCHASE' as const }]
  const benefits = listBookableBenefits([...propertys, benefit(6)], services, now, booked)
  const choice = readBookingChoice(benefits, booked)
  const items = listBookedItems(benefits, { ...choice, benefits: [...choice.benefits, { id: 6, items: [] }] })
  expect(items.map(({ id, customerPropertyId }) => [id, customerPropertyId])).toEqual([
    [1, 5],
    [1, 6],
  ])
})

test('reads the choice of a booking and lists its changes', () => {
  const both = [
    { id: 1, no: 'S1', name: '补水' },
    { id: 2, no: 'S2', name: '提拉' },
  ]
  const benefits = listBookableBenefits([benefit(6), benefit(5, { isMixed: 'Y', property: both })], services, now)
  const choice = {
    benefits: [
      { id: 5, items: [2] },
      { id: 6, items: [] },
    ],
    services: [{ id: 9, no: 'S9', name: '足浴', isAdd: 'Y' as const }],
  }
  const before = listBookedItems(benefits, choice)
  expect(before.map(({ id, customerPropertyId }) => [id, customerPropertyId])).toEqual([
    [2, 5],
    [1, 6],
    [9, undefined],
  ])
  expect(readBookingChoice(benefits, before)).toEqual({
    ...choice,
    benefits: [
      { id: 5, items: [2] },
      { id: 6, items: [1] },
    ],
  })

  const after = listBookedItems(benefits, {
    ...choice,
    benefits: [
      { id: 5, items: [1] },
      { id: 6, items: [] },
    ],
  })
  expect(listItemChanges(before, after, 7).map(({ id, optype }) => `${optype} ${id}`)).toEqual(['del 2', 'add 1'])
})
