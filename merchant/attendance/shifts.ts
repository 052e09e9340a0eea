import type { CheckWindows, ShiftConfig, ShiftSchedule } from '@/core/records/attendance'
import type { EpochMs, Id } from '@/core/wire'
import type { WorkDay } from '../salon/records'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'
import { day, midnight, timeOfDay } from '../salon/time'

/** Shift of a shop, or of head office (shop 0). The times have the form "10:30". */
export interface Shift extends CheckWindows {
  id: Id
  shopId: Id
  name: string
  shortName: string
  status: 'NORMAL' | 'DELETED'
  checkInTime: string
  checkOutTime: string
}

export const shortenShiftName = (name: string) => [...name.trim()][0]!

/** Shifts that a salon's shops have defined, including deleted ones. */
export const shiftsOf = perSalon(({ id }) => new Table<Shift>(firstId(id)))

export const toShiftConfig = (shift: Shift): ShiftConfig => ({
  ...shift,
  checkInTime: timeOfDay(Date.now(), shift.checkInTime),
  checkOutTime: timeOfDay(Date.now(), shift.checkOutTime),
  checkInTimeValue: shift.checkInTime,
  checkOutTimeValue: shift.checkOutTime,
})

/** Returns a copy of a shift for a schedule, so that later changes of the shift don't affect past days. */
const copyShift = ({ id, name, shortName, checkInTime, checkOutTime }: Shift) => ({ id, name, shortName, checkInTime, checkOutTime })

export const dayId = (userId: Id, date: EpochMs): Id => userId * 100_000 + Math.round(date / day)

let lastScheduleId: Id = 0

/**
 * Returns the schedule of an employee's day, which is a day off without `shift`. The id is always new, so that a request to delete the
 * day's previous schedule doesn't delete this one.
 */
export const createSchedule = ({ date }: Pick<WorkDay, 'date'>, shift?: Shift): ShiftSchedule => ({
  id: ++lastScheduleId,
  type: shift ? 'NORMAL' : 'VOCATION',
  shiftDate: date,
  ...(shift && { shiftId: shift.id, shift: copyShift(shift) }),
})

export const findWorkDay = ({ workDays }: Salon, userId: Id, date: EpochMs) =>
  workDays.find(each => each.userId === userId && each.date === date)

/** Returns the entry with an employee's schedule and attendance on a day. If there is no entry yet, adds an empty one. */
export function openWorkDay(salon: Salon, { id: userId, shopId = 0 }: { id: Id; shopId?: Id }, date: EpochMs): WorkDay {
  const known = findWorkDay(salon, userId, date)
  if (known) return known
  const added: WorkDay = { userId, shopId, date, attendanceRecords: [] }
  salon.workDays.push(added)
  return added
}

/** Returns the days to which a change of the shift applies: today and later days, except those with a check-in. */
export function findChangeableDays({ workDays }: Salon, { id }: Shift) {
  const today = midnight(Date.now())
  return workDays.filter(({ plan, date, attendanceRecords }) => plan?.shiftId === id && date >= today && !attendanceRecords.length)
}

export function updateScheduledShifts(salon: Salon, shift: Shift) {
  for (const each of findChangeableDays(salon, shift)) each.plan!.shift = copyShift(shift)
}
