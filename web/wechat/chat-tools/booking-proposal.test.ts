import { expect, test } from 'vitest'
import type { CustomerDetail } from '@/core/records/customer'
import type { StaffUser } from '@/core/records/staff'
import { readHours } from '@/salon/booking/hours'
import { proposeBooking } from './booking-proposal'

const staff = [
  { id: 1, name: '许', no: '101', shopId: 3, departmentNo: 'FACE', isReservation: 'Y' },
  { id: 2, name: '别店', no: '201', shopId: 4, departmentNo: 'FACE', isReservation: 'Y' },
  { id: 3, name: '苏', no: '201', shopId: 3, departmentNo: 'FACE', isReservation: 'Y' },
] as StaffUser[]
const customer = {
  id: 9,
  name: '林',
  shopId: 3,
  departmentNo: 'FACE',
  users: [
    { positionNo: 'FIRST', no: '101' },
    { positionNo: 'SECOND', no: '201' },
  ],
} as CustomerDetail
const now = +new Date(2026, 2, 31, 22, 10)

test.each([
  [30, customer, staff, '10:30', 3],
  [undefined, customer, staff, '10:15', 3],
  [30, customer, staff.map(each => ({ ...each, isReservation: 'N' }) as StaffUser), '10:30', undefined],
  [30, { ...customer, users: null }, staff, '10:30', undefined],
] as const)('with slots of %s minutes, tomorrow at the opening time', (reservationTimeMode, who, all, end, id) => {
  const { startTime, endTime, user } = proposeBooking(who, all, readHours({ startTime: '10:00', reservationTimeMode }), now)
  expect([startTime, endTime, user.id]).toEqual([+new Date(2026, 3, 1, 10), +new Date(`2026-04-01 ${end}`), id])
})
