import { expect, it } from 'vitest'
import { offerTimes, getOpeningRange, parseTimeOfDay } from './times'

const hours = Array.from({ length: 13 }, (_, place) => place + 9)
const shop = { start: '09:30', end: '21:00' }

it.each<[string, typeof shop | undefined, string | undefined, number, string | undefined, string]>([
  ['before the next half hour', undefined, '10:20', 30, undefined, '10:30'],
  ['when the last half hour has begun', undefined, '10:30', 30, undefined, '11:00'],
  ['before the shop opens', shop, '08:00', 30, undefined, '09:30'],
  ['on another day', shop, undefined, 15, undefined, '09:30'],
  ['on another day that begins late', { start: '09:50', end: '21:00' }, undefined, 30, undefined, '10:00'],
  ['with a time that has passed but is booked', undefined, '15:10', 30, '14:45', '14:45'],
])('offers the first time %s', (_, opening, clock, step, kept, first) => {
  const now = clock ? new Date(`2026-03-10T${clock}:00`) : undefined
  const [offered] = offerTimes({ hours, step, kept: kept ? parseTimeOfDay(kept) : undefined, ...getOpeningRange(opening, now) })
  expect(`${String(offered!.hour).padStart(2, '0')}:${String(offered!.minutes[0]).padStart(2, '0')}`).toBe(first)
})

it('ends with the closing time, and offers no hour without minutes', () => {
  const offered = offerTimes({ hours, step: 30, ...getOpeningRange(shop) })
  expect(offered.at(-1)).toEqual({ hour: 21, minutes: [0] })
  expect(offerTimes({ hours, step: 30, ...getOpeningRange(shop, new Date('2026-03-10T21:00:00')) })).toEqual([])
})
