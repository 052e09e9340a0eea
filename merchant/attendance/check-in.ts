import type { AttendanceRecord } from '@/core/records/attendance'
import type { EpochMs, Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Staff, WorkDay } from '../salon/records'
import type { Salon } from '../salon/salon'
import { clock, midnight, minute } from '../salon/time'
import { createSchedule, dayId, findWorkDay, openWorkDay, shiftsOf, timeOn, type Shift } from './shifts'

/** A second scan within this time is a repetition: a double tap, or a request whose response was lost. */
const repetition = 5 * minute

/** Without windows of its own, a shift takes check-ins and check-outs from 04:00 until 03:50 of the next day. */
const wholeDay = { start: '04:00', length: 1430 }

interface Window {
  from: EpochMs
  until: EpochMs
}

function windowOn(date: EpochMs, start = wholeDay.start, length = wholeDay.length): Window {
  const from = timeOn(date, start)
  return { from, until: from + length * minute }
}

const isIn = ({ from, until }: Window, time: EpochMs) => time >= from && time <= until

/** The times of a scheduled shift; `undefined` on a day off and on a day without a schedule. */
function timesOf(salon: Salon, { date, plan }: WorkDay) {
  if (!plan?.shift) return undefined
  const shift: Partial<Shift> = shiftsOf(salon).get(plan.shiftId!) ?? {}
  const start = timeOn(date, String(plan.shift.checkInTime))
  const end = timeOn(date, String(plan.shift.checkOutTime))
  return {
    start,
    // A night shift ends on the next day.
    end: end > start ? end : timeOn(midnight(date, 1), String(plan.shift.checkOutTime)),
    arrivals: windowOn(date, shift.checkInTimeStart, shift.checkInTimeLen),
    departures: windowOn(date, shift.checkOutTimeStart, shift.checkOutTimeLen),
  }
}

/** Compares a record with its shift, as of now: a missing check-out is only wrong when it is too late for it. */
export function judge(salon: Salon, day: WorkDay, record: AttendanceRecord, now: EpochMs): AttendanceRecord {
  const { checkInTime, checkOutTime } = record
  const judged = { ...record, shiftId: day.plan?.shiftId, shift: day.plan?.shift }
  if (!checkInTime && !checkOutTime) return { ...judged, status: 'NORMAL', checkStatus: 'REMARK' }
  const times = timesOf(salon, day)
  if (!times) return { ...judged, status: 'EXCEPTION', checkStatus: 'NORMAL' }
  const isLate = !!checkInTime && checkInTime >= times.start + minute
  const isEarly = !!checkOutTime && checkOutTime < times.end
  const isIncomplete = !checkInTime || (!checkOutTime && now > times.departures.until)
  return {
    ...judged,
    status: isIncomplete ? 'EXCEPTION' : 'NORMAL',
    checkStatus: isLate && isEarly ? 'LATE_EARLY' : isLate ? 'LATE' : isEarly ? 'EARLY' : 'NORMAL',
  }
}

/** Returns yesterday while its shift still takes check-outs, unless today's has already begun to take check-ins. */
function findOpenDay(salon: Salon, { id }: Staff, now: EpochMs): WorkDay | undefined {
  const yesterday = findWorkDay(salon, id, midnight(now, -1))
  const today = findWorkDay(salon, id, midnight(now))
  const times = yesterday && timesOf(salon, yesterday)
  if (!times || !isIn(times.departures, now)) return today
  const isWorking = yesterday.attendanceRecords.some(({ checkInTime, checkOutTime }) => checkInTime && !checkOutTime)
  const next = today && timesOf(salon, today)
  return isWorking || !next || !isIn(next.arrivals, now) ? yesterday : today
}

/**
 * Checks an employee in or out. `chosenShiftId` is the shift that the employee names if none is scheduled. Repeating a request
 * changes nothing.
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

  const times = timesOf(salon, day)
  // Without a check-in, a scan after the end of the shift is a check-out.
  const isArrival = !lastCheck && (!times || isUnplanned || now < times.end)
  const window = times && (isArrival ? times.arrivals : times.departures)
  if (window && !isUnplanned && !isIn(window, now)) {
    throw new Refusal('CHECK_IN_CLOSED', `当前不在打卡时间内，可打卡时间为${clock(window.from)}~${clock(window.until)}`)
  }
  const record = known ?? { id: dayId(staff.id, day.date), checkDate: day.date }
  record[isArrival ? 'checkInTime' : 'checkOutTime'] = now
  day.attendanceRecords = [record]
}
