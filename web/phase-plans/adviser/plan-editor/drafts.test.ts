import { expect, test } from 'vitest'
import type { CustomerProperty } from '@/core/records/assets'
import type { DayItem } from '../../records/phase-report'
import { listBookableBenefits, readBookingChoice } from '@/salon/booking/benefits'
import { applyBenefitChoice, toBookingItems } from './drafts'

const services = [
  { id: 1, no: 'S1', name: '补水', price: 298_00 },
  { id: 2, no: 'S2', name: '提拉', price: 680_00 },
] as never[]
const course = (id: number, property: object[], more = {}) =>
  ({
    id,
    type: 'PURCHASE',
    property,
    times: 5,
    timesTotal: 10,
    totalPrice: 2_000_00,
    isDeposit: 'N',
    isUnLimitTimes: 'N',
    isMixed: property.length > 1 ? 'Y' : 'N',
    createTs: 1,
    ...more,
  }) as CustomerProperty
const propertys = [course(7, [services[0]!]), course(8, services)]
const benefits = listBookableBenefits(propertys, services, Date.now())
const use = (propertyId: number, customerPropertyId?: number): DayItem => ({
  item: [{ name: '旧', no: 'S', propertyId, customerPropertyId }],
  num: 3,
  amount: 1,
})

test('planned services that are still chosen keep their count and price', () => {
  const planned = [use(1, 7), use(1, 99)]
  const choice = readBookingChoice(benefits, toBookingItems(planned))
  expect(applyBenefitChoice(planned, choice, { benefits, propertys, services })).toEqual(planned)

  const chosen = { benefits: [{ id: 8, items: [1, 2] }], services: [{ id: 2, no: 'S2', name: '提拉', isAdd: 'Y' as const }] }
  const [gone, first, second, added] = applyBenefitChoice(planned, chosen, { benefits, propertys, services })
  expect(gone).toBe(planned[1])
  expect([first, second]).toMatchObject([
    { num: 1, amount: 200_00, isMixed: 'Y', item: [{ propertyId: 1, customerPropertyId: 8 }] },
    { item: [{ propertyId: 2, customerPropertyId: 8 }] },
  ])
  expect(added).toMatchObject({ amount: 680_00, item: [{ propertyId: 2, isAdd: 'Y' }] })
})
