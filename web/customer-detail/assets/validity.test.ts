import { expect, test } from 'vitest'
import type { CustomerProperty } from '@/core/records/assets'
import { describeValidity } from './validity'

const time = (text: string) => new Date(text).getTime()
const now = time('2026-03-20T15:00')
const createTs = time('2026-01-05T10:30')
const bought = '购买时间：2026-01-05 10:30'
const frozen = { isFreeze: 'Y', freezeStartTime: time('2026-03-01T00:00') } as const
const begun = { num: 10, canNum: 9 }
const byUse = { validType: 'CONSUME', isValid: 'N' } as const

test.each<[string, Partial<CustomerProperty>, string]>([
  ['without an end', {}, `${bought}(无限期)`],
  ['with an end', { invalidTime: time('2027-01-04T23:59') }, `${bought}(截止至2027-01-04到期)`],
  ['with an end that is near', { invalidTime: time('2026-04-01T23:59') }, `${bought}(截止至2026-04-01到期)!`],
  ['over', { invalidTime: time('2026-03-01T23:59') }, `${bought}(截止至2026-03-01到期)`],
  [
    'moved',
    { validUpdateTime: time('2026-02-01T08:00'), invalidTime: time('2027-01-04T23:59') },
    '购买时间：2026-02-01 08:00(截止至2027-01-04到期)',
  ],
  ['frozen before its first use, for a time', { ...frozen, freezeEndTime: time('2026-03-10T12:00') }, '2026-03-01冻结 时长9天'],
  ['frozen before its first use', frozen, '2026-03-01冻结'],
  [
    'frozen since five days: it lasts as much longer',
    { ...begun, isFreeze: 'Y', freezeStartTime: time('2026-03-15T00:00'), invalidTime: time('2026-12-01T12:00') },
    `${bought}(截止至2026-12-06到期)`,
  ],
  [
    'to be frozen from next week on',
    { ...begun, isFreeze: 'Y', freezeStartTime: time('2026-03-27T00:00'), invalidTime: time('2026-12-01T12:00') },
    `${bought}(截止至2026-12-01到期)`,
  ],
  ['its time begins with the first use: months', { ...byUse, invalidMonths: 12 }, `${bought}(有效期12个月 未生效)`],
  ['… days', { ...byUse, invalidDays: 90 }, `${bought}(有效期90天 未生效)`],
  ['… an end of its own', { ...byUse, invalidTime: time('2027-01-04T23:59') }, `${bought}(截止至2027-01-04到期)`],
  ['… no length', byUse, `${bought}(无限期)`],
  ['… and it has begun', { ...byUse, ...begun, invalidMonths: 12 }, `${bought}(截止至2027-03-20到期)`],
  ['… and its end is known', { ...byUse, isValid: 'Y', invalidTime: time('2027-01-04T23:59') }, `${bought}(截止至2027-01-04到期)`],
  ['… and its end is to be reckoned', { ...byUse, isValid: 'Y', invalidDays: 60 }, `${bought}(截止至2026-05-19到期)`],
])('%s', (_, asset, expected) => {
  const { text, until = '', isNear } = describeValidity({ createTs, ...asset } as CustomerProperty, now)
  expect(`${text}${until}${isNear ? '!' : ''}`).toBe(expected)
})
