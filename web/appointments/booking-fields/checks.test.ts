import { expect, test } from 'vitest'
import { readHours } from '@/salon/booking/hours'
import { findTimeFault, fitProposal, proposeNext } from './checks'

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

test.each([
  [span('20:30', '21:00'), span('20:30', '21:00')],
  [span('20:45', '21:15'), span('10:00', '10:30', 25)],
  [span('21:00', '21:00'), span('10:00', '10:30', 25)],
])('a time after closing is replaced by one on the next day', (given, fitted) => expect(fitProposal(given, hours)).toMatchObject(fitted))

test.each([
  ['14:10', '14:30', 24],
  ['20:40', '10:00', 25],
])('at %s the next free time is %s', (time, start, day) => expect(proposeNext(hours, at(time)).appointment.startTime).toBe(at(start, day)))
