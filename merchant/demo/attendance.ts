import type { EpochMs } from '@/core/wire'
import { createSchedule, shifts } from '../salon/attendance'
import type { Staff, WorkDay } from '../salon/records'
import { day, hour, midnight, minute } from '../salon/time'
import { createRandom, type Random } from './random'
import type { DemoStep } from './step'

const opens = 10 * hour
const closes = 20 * hour
const recordedDays = 7
const plannedDays = 14

/** The days of this month, of last week and of the next two weeks, latest first. */
function listDays(now: EpochMs) {
  const date = new Date(now)
  const ofMonth = (month: number, dayOfMonth: number) => new Date(date.getFullYear(), date.getMonth() + month, dayOfMonth).getTime()
  const first = Math.min(ofMonth(0, 1), midnight(now, -recordedDays))
  const last = Math.max(ofMonth(1, 0), midnight(now, plannedDays))
  return Array.from({ length: Math.round((last - first) / day) + 1 }, (_, back) => midnight(last, -back))
}

/** Creates the work days of the shops' employees, with arrivals and departures until now. */
function createWorkDays(staff: Iterable<Staff>, random: Random, now: EpochMs): WorkDay[] {
  return [...staff].flatMap(({ id: userId, shopId }) => {
    if (!shopId) return []
    return listDays(now).map((date): WorkDay => {
      const checkInTime = date + opens - random.between(2, 20) * minute
      const checkOutTime = date + closes + random.between(0, 40) * minute
      const isKnown = checkInTime <= now && date >= midnight(now, -recordedDays)
      const record = { checkDate: date, checkInTime, ...(checkOutTime <= now && { checkOutTime }) }
      return { userId, shopId, date, attendanceRecords: isKnown ? [record] : [] }
    })
  })
}

/**
 * Adds work days, shifts and a holiday in two weeks. Everyone has a day off each week, and otherwise a shift that contains all
 * bookings. The last employee of each shop has no shifts yet.
 */
export const addShifts: DemoStep = ({ id, shops, staff, reservations, workDays, holidays }, _, now) => {
  workDays.push(...createWorkDays(staff.values(), createRandom(id + 1), now))
  holidays.push(...shops.map(shop => ({ id: shop.id, shopId: shop.id, checkDate: midnight(now, 14) })))
  const today = midnight(now)
  const booked = reservations.groupBy(({ userId, startTime }) => `${userId} ${midnight(startTime)}`)
  const lastHired = new Set([...new Map(staff.toJSON().map(({ shopId, id }) => [shopId, id])).values()])

  for (const workDay of workDays) {
    const { userId, date } = workDay
    if (lastHired.has(userId)) continue
    const bookings = booked.get(`${userId} ${date}`) ?? []
    const isToday = date === today
    const isDayOff = (userId + Math.round((date - today) / day) + 1) % 7 === 0
    const isBookable = staff.get(userId)!.isReservation === 'Y'
    if (isDayOff && !bookings.length && (isBookable || !isToday)) {
      Object.assign(workDay, { plan: createSchedule(workDay, 'VOCATION'), attendanceRecords: [] })
      continue
    }
    const from = Math.min(...bookings.map(({ startTime }) => startTime - date))
    const until = Math.max(...bookings.map(({ endTime }) => endTime - date))
    const [early, late, whole] = shifts
    const isEarly = until <= 19 * hour
    const isLate = from >= 12 * hour
    const either = userId % 2 ? early : late
    workDay.plan = createSchedule(workDay, 'NORMAL', isEarly && isLate ? either : isEarly ? early : isLate ? late : whole)
  }
}
