import type { AttendanceRecord } from '@/core/records/attendance'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Staff, WorkDay } from '../salon/records'
import type { Salon } from '../salon/salon'
import { clock, midnight, minute, timeOfDay } from '../salon/time'
import { createSchedule, dayId, findWorkDay, openWorkDay, shiftsOf, type Shift } from './shifts'

/** How long after the start of the shift employees aren't late yet. */
const grace = minute
/**
 * Time after a check-in or check-out in which another scan is ignored, because it is a double tap or a request whose response was lost.
 */
const repetition = 5 * minute

/** Period in which employees can check in and out if the shift defines none: from 04:00 until 03:50 on the next day. */
const wholeDay = { start: '04:00', minutes: 1430 }

interface Window {
  from: EpochMs
  until: EpochMs
}

function createCheckWindow(date: EpochMs, start = wholeDay.start, minutes = wholeDay.minutes): Window {
  const from = timeOfDay(date, start)
  return { from, until: from + minutes * minute }
}

const isInWindow = ({ from, until }: Window, time: EpochMs) => time >= from && time <= until

/**
 * Returns the start and end of a day's shift, and the periods for checking in (`arrivals`) and out (`departures`). These periods begin on
 * the day itself, but can end on the next day, like a night shift.
 */
function findShiftTimes(salon: Salon, { date, plan }: WorkDay) {
  if (!plan?.shift) return undefined
  const shift: Partial<Shift> = shiftsOf(salon).get(plan.shiftId!) ?? {}
  const start = timeOfDay(date, String(plan.shift.checkInTime))
  const end = timeOfDay(date, String(plan.shift.checkOutTime))
  return {
    start,
    end: end > start ? end : timeOfDay(midnight(date, 1), String(plan.shift.checkOutTime)),
    arrivals: createCheckWindow(date, shift.checkInTimeStart, shift.checkInTimeLen),
    departures: createCheckWindow(date, shift.checkOutTimeStart, shift.checkOutTimeLen),
  }
}

/**
 * Returns a copy of the attendance record with the result of comparing it with the day's shift. `checkStatus` says whether the employee
 * came late or left early. `status` is "EXCEPTION" if there was no shift to check in for, or if only one of check-in and check-out was
 * recorded; a missing check-out only counts when it is too late to check out.
 */
export function compareWithShift(salon: Salon, day: WorkDay, record: AttendanceRecord, now: EpochMs): AttendanceRecord {
  const { checkInTime, checkOutTime } = record
  const judged = { ...record, shiftId: day.plan?.shiftId, shift: day.plan?.shift }
  if (!checkInTime && !checkOutTime) return { ...judged, status: 'NORMAL', checkStatus: 'REMARK' }
  const times = findShiftTimes(salon, day)
  if (!times) return { ...judged, status: 'EXCEPTION', checkStatus: 'NORMAL' }
  const isLate = !!checkInTime && checkInTime >= times.start + grace
  const isEarly = !!checkOutTime && checkOutTime < times.end
  const isIncomplete = !checkInTime || (!checkOutTime && now > times.departures.until)
  return {
    ...judged,
    status: isIncomplete ? 'EXCEPTION' : 'NORMAL',
    checkStatus: isLate && isEarly ? 'LATE_EARLY' : isLate ? 'LATE' : isEarly ? 'EARLY' : 'NORMAL',
  }
}

/**
 * Returns the work day to which a check-in or check-out at `now` belongs, or `undefined` if that day has no entry. While yesterday's shift
 * accepts check-outs, this is yesterday, except if the employee isn't checked in and today's shift already accepts check-ins.
 */
function findOpenDay(salon: Salon, { id }: Staff, now: EpochMs): WorkDay | undefined {
  const yesterday = findWorkDay(salon, id, midnight(now, -1))
  const today = findWorkDay(salon, id, midnight(now))
  const times = yesterday && findShiftTimes(salon, yesterday)
  if (!times || !isInWindow(times.departures, now)) return today
  const isWorking = yesterday.attendanceRecords.some(({ checkInTime, checkOutTime }) => checkInTime && !checkOutTime)
  const next = today && findShiftTimes(salon, today)
  return isWorking || !next || !isInWindow(next.arrivals, now) ? yesterday : today
}

/**
 * Records an employee's check-in or, if the employee has already checked in or the shift is over, the check-out, which replaces an earlier
 * one. On a day without a schedule, the employee has to choose a shift (`chosenShiftId`), and can then check in at any time.
 */
export function checkInOrOut(salon: Salon, staff: Staff, now: EpochMs, chosenShiftId?: Id) {
  const open = findOpenDay(salon, staff, now)
  const day = open?.plan ? open : openWorkDay(salon, staff, midnight(now))
  const [known] = day.attendanceRecords
  const lastCheck = Math.max(known?.checkInTime ?? 0, known?.checkOutTime ?? 0)
  if (now - lastCheck < repetition) return

  const isUnplanned = !day.plan
  if (isUnplanned) {
    const shift = shiftsOf(salon).get(chosenShiftId!)
    const isOffered = shift?.status === 'NORMAL' && shift.shopId === (staff.shopId ?? 0)
    if (!isOffered) throw new Refusal('ATTENDANCE_NO_SHIFT_SCHEDULE', '您今天没有排班，请联系店长')
    day.plan = createSchedule(day, shift)
  }

  const times = findShiftTimes(salon, day)
  // Without an earlier check-in, a scan after the end of the shift counts as a check-out.
  const isArrival = !lastCheck && (!times || isUnplanned || now < times.end)
  const window = times && (isArrival ? times.arrivals : times.departures)
  if (window && !isUnplanned && !isInWindow(window, now)) {
    throw new Refusal('CHECK_IN_CLOSED', `当前不在打卡时间内，可打卡时间为${clock(window.from)}~${clock(window.until)}`)
  }
  const record = known ?? { id: dayId(staff.id, day.date), checkDate: day.date }
  record[isArrival ? 'checkInTime' : 'checkOutTime'] = now
  day.attendanceRecords = [record]
}
