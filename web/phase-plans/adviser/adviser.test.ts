import { expect, test } from 'vitest'
import type { DayItem, DayLine } from '../records/phase-report'
import { dayLength } from '@/core/format/dates'
import type { StaffUser } from '@/core/records/staff'
import { beauticiansOf, findSelectableAdvisers } from './advisers'
import { groupLines } from './group-day'
import { listDayItems } from './day-items'

const now = new Date(2026, 11, 24, 15).getTime()
const adviser = { id: 1, shopId: 11, groupNo: 'A', levels: [{ positionNo: 'FIRST' }] } as StaffUser

test('advisers can be chosen until 90 days after they have left, and lead the beauticians of their shop', () => {
  const left = (days: number) => ({ ...adviser, status: 'DISABLED', disabledDate: now - days * dayLength })
  const beauticians = [11, 12].map(shopId => ({ id: shopId, shopId, groupSubNo: 'A', levels: [{ positionNo: 'SECOND' }] }) as StaffUser)
  expect(findSelectableAdvisers([adviser, left(90), left(91), ...beauticians], now)).toEqual([adviser, left(90)])
  expect(beauticiansOf(beauticians, adviser).map(({ id }) => id)).toEqual([11])
  expect(beauticiansOf(beauticians, { ...adviser, groupNo: undefined })).toEqual([])
})

const item = (more: Partial<DayItem>): DayItem => ({ item: [{ name: '补水' }, { name: '提拉' }], num: 2, amount: 100, ...more })

test.each<[keyof DayLine, Partial<DayItem>, object]>([
  ['items', { isComplete: 'N' }, { kind: '销售', name: '补水+提拉', count: 'x2', amount: 200, isDone: false }],
  ['items', { num: 0, isComplete: 'Y' }, { count: 'x不限', amount: 100, isDone: true }],
  ['surpriseItems', {}, { kind: '销售', name: '补水', count: 'x2', amount: 100, isSurprise: true }],
  ['surpriseItems', { extType: 'CARD_RECHARGE' }, { count: '' }],
  ['serviceItems', {}, { kind: '耗卡' }],
])('an item of %s is described', (field, more, expected) => {
  expect(listDayItems({ userId: 1, [field]: [item(more)] })).toMatchObject([expected])
})

test('a day is grouped by beautician or by customer', () => {
  const lines = [
    [1, 7],
    [2, 7],
    [1, 8],
  ].map(([userId, id]) => ({ userId, customer: { id, name: '' } }) as DayLine)
  const beauticians = [3, 2, 1].map(id => ({ id }) as StaffUser)
  expect(groupLines(lines, beauticians).map(({ beautician, lines: own }) => [beautician?.id, own.length])).toEqual([
    [2, 1],
    [1, 2],
  ])
  expect(groupLines(lines).map(({ customer, lines: own }) => [customer?.id, own.length])).toEqual([
    [7, 2],
    [8, 1],
  ])
})
