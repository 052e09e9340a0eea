import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import type { EpochMs, Id } from '@/core/wire'
import type { Random } from './random'
import type { Staff } from './records'
import type { Salon } from './salon'
import { day, hour, midnight, minute } from './time'

/** One of the staff on one day: what was planned, and when she came and went. */
export interface WorkDay {
  userId: Id
  shopId: Id
  /** Midnight of the day. */
  date: EpochMs
  plan?: ShiftSchedule
  attendanceRecords: AttendanceRecord[]
}

const opens = 10 * hour
const closes = 20 * hour
const daysKnown = 7
const daysPlanned = 14

export const shifts = [
  { id: 1, name: '早班', shortName: '早', checkInTime: '10:00', checkOutTime: '19:00' },
  { id: 2, name: '晚班', shortName: '晚', checkInTime: '12:00', checkOutTime: '21:00' },
  { id: 3, name: '全天班', shortName: '全', checkInTime: '10:00', checkOutTime: '21:00' },
]

/** The days of this month, of last week and of the next two, the newest first. */
function knownDays(now: EpochMs) {
  const date = new Date(now)
  const ofMonth = (month: number, dayOfMonth: number) => new Date(date.getFullYear(), date.getMonth() + month, dayOfMonth).getTime()
  const first = Math.min(ofMonth(0, 1), midnight(now, -daysKnown))
  const last = Math.max(ofMonth(1, 0), midnight(now, daysPlanned))
  return Array.from({ length: Math.round((last - first) / day) + 1 }, (_, back) => midnight(last, -back))
}

/** When the shops' staff came and went on the last days. Whoever is in today hasn't left yet. */
export function createWorkDays(staff: Iterable<Staff>, random: Random, now: EpochMs): WorkDay[] {
  return [...staff].flatMap(({ id: userId, shopId }) => {
    if (!shopId) return []
    return knownDays(now).map((date): WorkDay => {
      const checkInTime = date + opens - random.between(2, 20) * minute
      const checkOutTime = date + closes + random.between(0, 40) * minute
      const isKnown = checkInTime <= now && date >= midnight(now, -daysKnown)
      const record = { checkDate: date, checkInTime, ...(checkOutTime <= now && { checkOutTime }) }
      return { userId, shopId, date, attendanceRecords: isKnown ? [record] : [] }
    })
  })
}

export function plan({ userId, date }: WorkDay, type: ShiftSchedule['type'], shift?: (typeof shifts)[number]): ShiftSchedule {
  // One plan for each of the staff and each day, so that these make its id.
  const id = userId * 100_000 + Math.round(date / day)
  return { id, type, shiftDate: date, ...(shift && { shiftId: shift.id, shift }) }
}

/**
 * Plans these days around what is booked: a day off each week, else a shift that holds all of her bookings. In each shop
 * the last who was hired hasn't been planned for yet.
 */
export function planShifts({ staff, reservations, workDays }: Salon, now: EpochMs) {
  const today = midnight(now)
  const booked = reservations.groupBy(({ userId, startTime }) => `${userId} ${midnight(startTime)}`)
  const lastHired = new Set([...new Map(staff.toJSON().map(({ shopId, id }) => [shopId, id])).values()])

  for (const workDay of workDays) {
    const { userId, date } = workDay
    if (lastHired.has(userId)) continue
    const hers = booked.get(`${userId} ${date}`) ?? []
    const isToday = date === today
    const isFree = (userId + Math.round((date - today) / day) + 1) % 7 === 0
    const isBookable = staff.get(userId)!.isReservation === 'Y'
    if (isFree && !hers.length && (isBookable || !isToday)) {
      Object.assign(workDay, { plan: plan(workDay, 'VOCATION'), attendanceRecords: [] })
      continue
    }
    const from = Math.min(...hers.map(({ startTime }) => startTime - date))
    const until = Math.max(...hers.map(({ endTime }) => endTime - date))
    const [early, late, whole] = shifts
    const isEarly = until <= 19 * hour
    const isLate = from >= 12 * hour
    const either = userId % 2 ? early : late
    workDay.plan = plan(workDay, 'NORMAL', isEarly && isLate ? either : isEarly ? early : isLate ? late : whole)
  }
}
