import { expect, test } from 'vitest'
import type { Booking } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import { readHours } from '@/salon/booking/hours'
import { timeAt, toMinutes } from '@/salon/booking/span'
import { getBoardStaff } from '../board-staff'
import { buildDay } from './day-board'
import { earliestMinute, findRefusal } from './refusal'

const day = +new Date(2026, 11, 23)
const time = (text: string) => timeAt(day, toMinutes(text))
const hours = readHours({ startTime: '10:00', endTime: '21:00' })
const staff = [7, 8].map(id => ({ id, no: `N${id}`, name: String(id), shopId: 1, isReservation: 'Y', status: 'NORMAL' }) as StaffUser)
const everyone = getBoardStaff(
  staff,
  1,
  { id: 1, managerRole: 'SHOP' },
  { canSeeAllStaff: false, canOpenOthers: false, canBookForAll: false },
)

let id = 0
const entry = (span: string, userId: number | null = 7, more: Partial<Booking> = {}) => {
  const [from, to] = span.split('-')
  return { id: ++id, startTime: time(from!), endTime: time(to!), userId, status: 'NORMAL', isOccupy: 'N', createTs: id, ...more } as Booking
}
const build = (bookings: Booking[], more = {}) =>
  buildDay({ day, hours: { ...hours, ...more }, staff: everyone, book: { bookings, attendance: [], holidays: [] } })
/**
 * Returns the position of each booking on the board: column, first and last hour, and place among the bookings at the same time ("1/2").
 */
const placed = (bookings: Booking[], more = {}) =>
  build(bookings, more).blocks.map(({ column, from, to, lane, lanes }) => [column, from / 60, to / 60, `${lane + 1}/${lanes}`])

test.each<[string, Booking[], ReturnType<typeof placed>, object?]>([
  ['at any minute', [entry('10:10-10:40')], [[1, 10 + 1 / 6, 10 + 2 / 3, '1/1']]],
  [
    'side by side if they overlap',
    [entry('10:00-12:00'), entry('11:00-12:00'), entry('12:00-13:00')],
    [
      [1, 10, 12, '1/2'],
      [1, 11, 12, '2/2'],
      [1, 12, 13, '1/1'],
    ],
  ],
  [
    'unassigned, in separate columns if they overlap',
    [entry('10:00-11:00', null), entry('10:30-11:30', null)],
    [
      [0, 10, 11, '1/1'],
      [1, 10.5, 11.5, '1/1'],
    ],
  ],
  ['for the whole day', [entry('14:15-21:00', 8, { isOccupy: 'A' })], [[2, 10, 21, '1/1']]],
  ['extended to half hours on a board with half hours', [entry('10:15-11:00')], [[1, 10, 11, '1/1']], { slot: 30 }],
  ['not at all if cancelled', [entry('10:00-11:00', 7, { status: 'CANCEL' })], []],
  ['as unassigned if the employee has left', [entry('10:00-11:00', 9)], [[0, 10, 11, '1/1']]],
])('an entry is shown %s', (_, entries, layout, more) => expect(placed(entries, more)).toEqual(layout))

test('bookings outside the opening hours extend the day', () => {
  const board = build([entry('08:30-09:00'), entry('20:00-22:10')])
  expect([board.from / 60, board.to / 60]).toEqual([8, 23])
})

test.each<[string, string, string | undefined, number?]>([
  ['free', '12:00-13:00', undefined],
  ['directly after a booking', '11:00-12:00', undefined],
  ['overlapping a booking', '10:30-11:30', '该时间段已被占用！'],
  ['already begun', '10:00-10:15', '过去时间不可选择！'],
  ['after closing', '20:45-21:15', '当前时间不可预约'],
  ['overlapping an unassigned booking, without an employee', '10:30-11:30', undefined, -1],
])('bookable or refused: %s', (_, span, reason, columnId = 7) => {
  const board = build([entry('10:00-11:00'), entry('10:00-11:00', null)])
  const [from, to] = span.split('-').map(toMinutes)
  const earliest = earliestMinute(day, time('10:05'), hours)
  expect(findRefusal(board, { columnId, from: from!, to: to! }, { hours, earliest })).toBe(reason)
})
