import { expect, test } from 'vitest'
import type { Booking } from '@/core/records/booking'
import type { SignedInUser, StaffUser } from '@/core/records/staff'
import type { BookingRow } from '../booking-fields/booking-fields.vue'
import { canChangeBooking, findLockReason } from './change-permission'

const staff = [
  { id: 1, groupNo: 'A' },
  { id: 2, groupNo: 'A' },
  { id: 3, groupNo: 'B' },
] as StaffUser[]
const owner: SignedInUser = { id: 9, managerRole: 'SHOP' }
const adviser: SignedInUser = { id: 1, groupNo: 'A', managerRole: 'FIRST' }
const beautician: SignedInUser = { id: 2, groupNo: 'A', managerRole: 'SECOND', mobile: '13800000004' }

test.each<[string, SignedInUser, Partial<Booking>, boolean]>([
  ['an owner: any booking', owner, { userId: 3 }, true],
  ['an adviser: a booking of the own group', adviser, { userId: 2 }, true],
  ['an adviser: a booking of another group', adviser, { userId: 3 }, false],
  ['an adviser: an unassigned booking', adviser, { userId: null }, true],
  ['a beautician: an own booking', beautician, { userId: 2 }, true],
  ['a beautician: a booking of a colleague', beautician, { userId: 1 }, false],
  ['a beautician: an unassigned booking', beautician, { userId: null }, true],
  ['a beautician: a booking made for a colleague', beautician, { userId: 1, createUser: { name: '苏晚晴', mobile: '13800000004' } }, true],
])('%s', (_, user, booking, canChange) => expect(canChangeBooking(booking as Booking, user, staff)).toBe(canChange))

const rows: BookingRow[] = ['day', 'time', 'items', 'staff', 'bed']
const now = 1000

test.each<[Booking['status'], number, string]>([
  ['NORMAL', 900, ''],
  ['CONSULT', 900, ''],
  ['BILL', 900, 'day staff bed'],
  ['SETTLED', 900, 'day time items staff bed'],
  ['EXPIRED', 900, 'items staff bed'],
  ['EXPIRED', 1100, ''],
])('locked rows of a booking that is %s and starts at %i: %s', (status, start, closed) =>
  expect(rows.filter(row => findLockReason(row, { status }, start, now)).join(' ')).toBe(closed),
)
