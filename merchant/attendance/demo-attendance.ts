import type { AttendanceRecord } from '@/core/records/attendance'
import type { EpochMs, Id } from '@/core/wire'
import { hasDayOff } from '../demo/days-off'
import { worksElsewhere } from '../demo/people'
import { createRandom, type Random } from '../demo/random'
import type { DemoStep } from '../demo/step'
import { findCreditedStaff } from '../salon/bill-lines'
import type { WorkDay } from '../salon/records'
import { day, hour, midnight, minute, timeOfDay } from '../salon/time'
import { createSchedule, dayId, shiftsOf } from './shifts'

const plannedDays = 14

const demoShifts = [
  { name: '早班', shortName: '早', checkInTime: '10:00', checkOutTime: '19:00' },
  { name: '晚班', shortName: '晚', checkInTime: '12:00', checkOutTime: '21:00' },
  { name: '全天班', shortName: '全', checkInTime: '10:00', checkOutTime: '21:00' },
]
const officeShifts = [{ name: '行政班', shortName: '行', checkInTime: '09:00', checkOutTime: '18:00' }]

/** Returns all days from the first of last month until the end of this month, and at least the next two weeks, latest first. */
function listDays(now: EpochMs) {
  const date = new Date(now)
  /** Returns a day of the month that is `month` months after the present one. Day 0 is the last day of the month before. */
  const ofMonth = (month: number, dayOfMonth: number) => new Date(date.getFullYear(), date.getMonth() + month, dayOfMonth).getTime()
  const last = Math.max(ofMonth(1, 0), midnight(now, plannedDays))
  return Array.from({ length: Math.round((last - ofMonth(-1, 1)) / day) + 1 }, (_, back) => midnight(last, -back))
}

function createRecord({ userId, date, plan }: WorkDay, random: Random, now: EpochMs): AttendanceRecord[] {
  const isLate = random.chance(0.04)
  const isEarly = random.chance(0.03)
  // Home shows the employee as working if the last seven days contain a check-in without a check-out.
  const isForgotten = random.chance(0.02) && date < midnight(now, -7)
  const start = timeOfDay(date, String(plan!.shift!.checkInTime))
  const end = timeOfDay(date, String(plan!.shift!.checkOutTime))
  const checkInTime = start + (isLate ? random.between(5, 40) : -random.between(2, 20)) * minute
  const checkOutTime = end + (isEarly ? -random.between(10, 60) : random.between(0, 40)) * minute
  if (checkInTime > now) return []
  const hasLeft = checkOutTime <= now && !isForgotten
  return [{ id: dayId(userId, date), checkDate: date, checkInTime, ...(hasLeft && { checkOutTime }) }]
}

/**
 * Adds shifts, schedules, a holiday in two weeks, and attendance records until now. Employees have a day off every week unless they
 * have bookings, and on the other days a shift that includes all bookings. The newest employee of each shop has no schedule after the
 * coming week.
 */
export const addDemoAttendance: DemoStep = (salon, _, now) => {
  const { id: merchantId, shops, staff, reservations, workDays, holidays } = salon
  const random = createRandom(merchantId + 1)
  const today = midnight(now)
  const shiftsOfShop = (shopId: Id) => shiftsOf(salon).where(each => each.shopId === shopId)
  for (const each of officeShifts) shiftsOf(salon).add({ ...each, shopId: 0, status: 'NORMAL' })
  for (const { id: shopId } of shops) {
    for (const each of demoShifts) shiftsOf(salon).add({ ...each, shopId, status: 'NORMAL' })
    holidays.add({ shopId, checkDate: midnight(now, 14) })
  }

  const firstDay = listDays(now).at(-1)!
  const recentBills = salon.bills.where(({ submitTime }) => submitTime >= firstDay)
  const worked = new Set(
    recentBills.flatMap(bill => [...findCreditedStaff(bill).keys()].map(userId => `${userId} ${midnight(bill.submitTime)}`)),
  )
  const booked = reservations.groupBy(({ userId, startTime }) => `${userId} ${midnight(startTime)}`)
  const lastHired = new Set([...new Map(staff.where(({ shopId }) => !!shopId).map(({ shopId, id }) => [shopId, id])).values()])

  for (const { id: userId, no, shopId = 0, isReservation } of staff.values()) {
    if (worksElsewhere(merchantId, shops.find(({ id }) => id === shopId)?.name, no)) continue
    const [early, late = early, whole = early] = shiftsOfShop(shopId)
    for (const date of listDays(now)) {
      if (lastHired.has(userId) && date > midnight(now, 7)) continue
      const workDay: WorkDay = { userId, shopId, date, attendanceRecords: [] }
      workDays.push(workDay)
      const bookings = booked.get(`${userId} ${date}`) ?? []
      const isBusy = bookings.length > 0 || worked.has(`${userId} ${date}`)
      if (hasDayOff(userId, date, now) && !isBusy && (isReservation === 'Y' || date !== today)) {
        workDay.plan = createSchedule(workDay)
        continue
      }
      const from = Math.min(...bookings.map(({ startTime }) => startTime - date))
      const until = Math.max(...bookings.map(({ endTime }) => endTime - date))
      const isEarly = until <= 19 * hour
      const isLate = from >= 12 * hour
      const either = userId % 2 ? early : late
      workDay.plan = createSchedule(workDay, isEarly && isLate ? either : isEarly ? early : isLate ? late : whole)
      if (date <= now) workDay.attendanceRecords = createRecord(workDay, random, now)
    }
  }
}
