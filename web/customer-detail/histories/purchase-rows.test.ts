import { beforeEach, expect, test } from 'vitest'
import type { PropertyRecord, PurchaseRecord } from '@/core/records/history'
import { provideStandIns } from '@/core/test-services'
import { toConsumptionRow, toGiftRow, toPurchaseRow, toSwapRow } from './purchase-rows'
import { exchangeNames, type RecordRow } from './record-row'

beforeEach(() => provideStandIns({ metadata: { getCurrency: () => '¥' } }))

const care = { name: '深层补水护理', shortName: '补水' }
const mask = { name: '面膜' }
const property = [care, mask]

const read = ({ items, side, notes = [], staff, more }: RecordRow) =>
  [
    ...items.map(({ exchange, name, marks = [], count }) =>
      [exchange && exchangeNames[exchange], name, ...marks, count].filter(Boolean).join(' '),
    ),
    side?.text,
    ...notes,
    staff,
    more?.text,
  ].filter(Boolean)

test('what was bought', () => {
  const purchase: PurchaseRecord = {
    items: [
      { ...care, itemType: 'TRIAL', times: 1 },
      { ...mask, itemType: 'BONUS', times: 2 },
      { ...care, isUnLimitTimes: 'Y', times: 0 },
    ],
    amount: 1_234_050,
  }
  expect(read(toPurchaseRow(purchase))).toEqual(['补水 体验 x1', '面膜 赠 x2', '补水 x不限', '¥12,340.5'])
})

test.each<[string, Partial<PropertyRecord>, string[]]>([
  ['a course', { times: 3, leaveTimes: 2 }, ['补水、面膜 x3', '余2次', '消耗记录']],
  ['a course that is used up', { times: 3, leaveTimes: 0 }, ['补水、面膜 x3', '消耗记录']],
  ['an unlimited course', { isUnLimitTimes: 'Y', leaveTimes: 2 }, ['补水、面膜 x不限', '消耗记录']],
  ['an article', { propertyType: 'GOODS_BONUS', times: 3, leaveTimes: 2 }, ['补水、面膜 x3']],
])('a gift: %s', (_, gift, texts) => expect(read(toGiftRow({ propertyId: 1, property, ...gift }))).toEqual(texts))

test('what was used counts upwards', () => {
  const use = {
    propertyId: 1,
    property: [care],
    propertyType: 'BONUS',
    times: -2,
    amount: -5000,
    users: [{ name: '许诺' }, { name: '沈雯' }],
  }
  expect(read(toConsumptionRow(use))).toEqual(['补水 赠 x2', '¥50', '许诺、沈雯'])
})

test('what went and what came in an exchange', () => {
  const swap: PropertyRecord = {
    propertyId: 1,
    outProperty: [{ property, times: -1 }],
    inProperty: [
      { property, times: 4, propertyType: 'TRIAL' },
      { property: [care], times: 0, isUnLimitTimes: 'Y' },
    ],
    consumeFee: 19_800,
  }
  expect(read(toSwapRow(swap))).toEqual(['换出 补水、面膜 x1', '换入 补水 / 面膜 /  体验 x4', '换入 补水 /  x不限次', '¥198'])
})
