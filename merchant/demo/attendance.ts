import type { EpochMs } from '@/core/wire'
import { createSchedule, shifts } from '../salon/attendance'
import type { Staff, WorkDay } from '../salon/records'
import { day, hour, midnight, minute } from '../salon/time'
import { createRandom, type Random } from './random'
import type { DemoStep } from './step'

const opens = 10 * hour
const closes = 20 * hour
const daysKnown = 7
const daysPlanned = 14

/** The days of this month, of last week and of the next two, the newest first. */
function knownDays(now: EpochMs) {
  const date = new Date(now)
  const ofMonth = (month: number, dayOfMonth: number) => new Date(date.getFullYear(), date.getMonth() + month, dayOfMonth).getTime()
  const first = Math.min(ofMonth(0, 1), midnight(now, -daysKnown))
  const last = Math.max(ofMonth(1, 0), midnight(now, daysPlanned))
  return Array.from({ length: Math.round((last - first) / day) + 1 }, (_, back) => midnight(last, -back))
}

/** When the shops' staff came and went on the last days. Whoever is in today hasn't left yet. */
function createWorkDays(staff: Iterable<Staff>, random: Random, now: EpochMs): WorkDay[] {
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

/**
 * Plans these days around what is booked: a day off each week, else a shift that holds all of her bookings. In each shop
 * the last who was hired hasn't been planned for yet.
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
    const hers = booked.get(`${userId} ${date}`) ?? []
    const isToday = date === today
    const isFree = (userId + Math.round((date - today) / day) + 1) % 7 === 0
    const isBookable = staff.get(userId)!.isReservation === 'Y'
    if (isFree && !hers.length && (isBookable || !isToday)) {
      Object.assign(workDay, { plan: createSchedule(workDay, 'VOCATION'), attendanceRecords: [] })
      continue
    }
    const from = Math.min(...hers.map(({ startTime }) => startTime - date))
    const until = Math.max(...hers.map(({ endTime }) => endTime - date))
    const [early, late, whole] = shifts
    const isEarly = until <= 19 * hour
    const isLate = from >= 12 * hour
    const either = userId % 2 ? early : late
    workDay.plan = createSchedule(workDay, 'NORMAL', isEarly && isLate ? either : isEarly ? early : isLate ? late : whole)
  }
}
