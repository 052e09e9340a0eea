import { expect, test } from 'vitest'
import { readHours } from '@/salon/booking/hours'
import { findNextTime, fitProposal, proposeTime } from './proposed-time'

const hours = readHours({ startTime: '10:00', endTime: '21:00', reservationTimeMode: 30 })
const at = (time: string, day = 24) => +new Date(`2026/12/${day} ${time}`)
const span = (start: string, end: string, day?: number) => ({ start: at(start, day), end: at(end, day) })

test.each([
  ['08:00', '10:00'],
  ['10:00', '10:15'],
  ['10:14', '10:15'],
  ['14:05', '14:15'],
  ['20:44', '20:45'],
  ['20:45', undefined],
  ['22:00', undefined],
])('at %s the next slot begins at %s', (now, next) => {
  const quarters = readHours({ startTime: '10:00', endTime: '21:00', reservationTimeMode: '15' })
  expect(findNextTime(quarters, at(now))?.start).toBe(next && at(next))
})

test.each([
  [span('20:30', '21:00'), span('20:30', '21:00')],
  [span('20:45', '21:15'), span('10:00', '10:30', 25)],
  [span('21:00', '21:00'), span('10:00', '10:30', 25)],
])('a time after closing is replaced by one on the next day', (given, fitted) => expect(fitProposal(given, hours)).toMatchObject(fitted))

test.each([
  ['14:10', 24, '14:30', 24],
  ['20:40', 24, '10:00', 25],
  ['14:10', 26, '14:30', 26],
  ['20:40', 26, '10:00', 26],
])('at %s on the 24th, the proposal for day %i is %s on day %i', (now, day, start, proposed) =>
  expect(proposeTime(hours, at(now), at('00:00', day)).start).toBe(at(start, proposed)),
)
