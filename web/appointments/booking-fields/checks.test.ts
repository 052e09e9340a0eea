import { expect, test } from 'vitest'
import { readHours } from '@/salon/booking/hours'
import { findTimeFault } from './checks'

const hours = readHours({ startTime: '10:00', endTime: '21:00', reservationTimeMode: 30 })
const at = (time: string, day = 24) => +new Date(`2026/12/${day} ${time}`)
const span = (start: string, end: string, day?: number) => ({ start: at(start, day), end: at(end, day) })
const now = at('14:10')

test.each([
  ['14:30', '15:00', undefined],
  ['20:30', '21:00', undefined],
  ['14:00', '15:00', 'time'],
  ['20:30', '21:30', 'time'],
  ['16:00', '16:00', 'order'],
])('%s to %s: %s', (start, end, fault) => expect(findTimeFault(span(start, end), hours, [at('00:00', 25)], now)).toBe(fault))

test('a closed day can’t be booked', () => expect(findTimeFault(span('14:00', '15:00', 25), hours, [at('00:00', 25)], now)).toBe('holiday'))
