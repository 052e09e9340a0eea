import type { ShiftSchedule } from '@/core/records/attendance'
import type { WorkDay } from './records'
import { day } from './time'

export const shifts = [
  { id: 1, name: '早班', shortName: '早', checkInTime: '10:00', checkOutTime: '19:00' },
  { id: 2, name: '晚班', shortName: '晚', checkInTime: '12:00', checkOutTime: '21:00' },
  { id: 3, name: '全天班', shortName: '全', checkInTime: '10:00', checkOutTime: '21:00' },
]

/** Makes the schedule of a day: a shift, or a day off ("VOCATION"). */
export function createSchedule({ userId, date }: WorkDay, type: ShiftSchedule['type'], shift?: (typeof shifts)[number]): ShiftSchedule {
  // An employee has one schedule a day, so both together are unique.
  const id = userId * 100_000 + Math.round(date / day)
  return { id, type, shiftDate: date, ...(shift && { shiftId: shift.id, shift }) }
}
