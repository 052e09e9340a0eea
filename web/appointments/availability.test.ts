import { expect, test } from 'vitest'
import type { StaffAttendance } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import { readHours } from '@/salon/booking/hours'
import { minute, timeAt, toMinutes } from '@/salon/booking/span'
import { checkAvailability } from './availability'
import { fitEnd, getTotalLength } from './booking-length'

const day = new Date(2026, 11, 23)
const time = (text: string) => timeAt(day, toMinutes(text))
const span = (text: string) => {
  const [start, end] = text.split('-')
  return { start: time(start!), end: time(end!) }
}
const hours = readHours({ startTime: '10:00', endTime: '21:00', reservationTimeMode: '15' })

const shift = (checkInTime: string, checkOutTime: string) => ({
  id: 1,
  type: 'NORMAL' as const,
  shiftDate: +day,
  shift: { name: '早班', shortName: '早', checkInTime, checkOutTime },
})

test.each<
  [
    string,
    string,
    { booked?: string; plan?: StaffAttendance['shiftSchedules']; holiday?: boolean; outOfShift?: boolean; status?: Booking['status'] },
    boolean | string,
  ]
>([
  ['nothing planned', '10:00-11:00', {}, true],
  ['booked in between', '10:00-11:00', { booked: '10:45-11:30' }, false],
  ['booked right after', '10:00-11:00', { booked: '11:00-11:30' }, true],
  ['a cancelled booking', '10:00-11:00', { booked: '10:00-11:00', status: 'CANCEL' }, true],
  ['within the shift', '10:00-11:00', { plan: [shift('09:50', '18:00')] }, true],
  ['past the end of the shift', '17:30-18:30', { plan: [shift('09:50', '18:00')] }, '18:00下班'],
  ['before the start of the shift', '10:00-11:00', { plan: [shift('12:00', '21:00')] }, '12:00上班'],
  ['outside the shift, if the shop allows that', '17:30-18:30', { plan: [shift('09:50', '18:00')], outOfShift: true }, true],
  [
    'on leave, if the shop allows bookings outside shifts',
    '10:00-11:00',
    { plan: [{ id: 1, type: 'VOCATION', shiftDate: +day }], outOfShift: true },
    '休假',
  ],
  ['a holiday of the shop', '10:00-11:00', { holiday: true }, '公休'],
])('availability: %s', (_, wanted, { booked, plan, holiday, outOfShift = false, status = 'NORMAL' }, expected) => {
  const { start: startTime = 0, end: endTime = 0 } = booked ? span(booked) : {}
  const [employee] = checkAvailability(
    [{ id: 7, name: '许诺' }],
    span(wanted),
    {
      bookings: booked ? [{ id: 3, userId: 7, startTime, endTime, status } as Booking] : [],
      attendance: [{ userId: 7, shiftSchedules: plan }],
      holidays: holiday ? [+day] : [],
    },
    { ...hours, outOfShift },
  )
  expect(employee).toMatchObject({ isBusy: expected !== true, absence: typeof expected === 'string' ? expected : undefined })
})

test.each([
  ['as it was set', 30, '10:00-11:00', '11:00', undefined],
  ['longer than it was set', 90, '10:00-11:00', '11:30', 'grown'],
  ['longer than the day', 90, '20:00-20:30', '21:00', 'too long'],
])('a booking ends %s', (_, minutes, set, end, change) => {
  expect(fitEnd(span(set), minutes * minute, time('21:00'))).toEqual({ end: time(end), ...(change && { change }) })
})

test('services fill whole slots', () => {
  const known = [
    { propertyId: 1, newDuration: 3 },
    { propertyId: 2, newDuration: 0 },
  ]
  const items = [{ id: 1 }, { id: 2 }, { id: 3 }]
  expect(getTotalLength(items, known, hours) / minute).toBe(105)
  expect(getTotalLength(items, known, { ...hours, slot: 30 }) / minute).toBe(120)
})
