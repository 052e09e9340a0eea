import { dayjs } from '@/core/format/salon-time'
import { dayEnd, formatTime, periodOf, weekdayOf } from '@/core/format/dates'
import type { ShiftSchedule, StaffAttendance } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { isHoliday } from '@/salon/booking/hours'

interface WeekDay {
  start: EpochMs
  /** Weekday and date, such as "一" and "12.21". */
  title: string
  date: string
  when: 'past' | 'today' | 'ahead'
  isClosed: boolean
}

export interface WeekCell {
  bookings: Booking[]
  plan?: ShiftSchedule
}

interface WeekColumn {
  staff?: StaffUser
  cells: WeekCell[]
}

interface Needs {
  start: EpochMs
  now: EpochMs
  staff: readonly StaffUser[]
  bookings: readonly Booking[]
  attendance: readonly StaffAttendance[]
  holidays: readonly EpochMs[]
}

/** Arranges a shop's bookings of a week by employee and day. The first column contains unassigned bookings. */
export function buildWeek({ start, now, staff, bookings, attendance, holidays }: Needs) {
  const today = periodOf('day', now).start
  const days = Array.from({ length: 7 }, (_, index): WeekDay => {
    const day = dayjs(start).add(index, 'day').valueOf()
    return {
      start: day,
      title: weekdayOf(day).slice(1),
      date: formatTime(day, 'MM.DD'),
      when: day < today ? 'past' : day > today ? 'ahead' : 'today',
      isClosed: isHoliday(holidays, day),
    }
  })
  const ends = days.map(({ start }) => dayEnd(start))
  const keyOf = (userId: Id | null | undefined, time: EpochMs) =>
    `${userId} ${ends.findIndex((end, day) => time >= days[day]!.start && time <= end)}`

  const known = new Set(staff.map(({ id }) => id))
  const booked = new Map<string, Booking[]>()
  for (const booking of [...bookings].sort((one, other) => one.startTime - other.startTime)) {
    const { status, isOccupy, userId, startTime } = booking
    if (status === 'CANCEL' || isOccupy !== 'N') continue
    const key = keyOf(known.has(userId!) ? userId : undefined, startTime)
    booked.set(key, [...(booked.get(key) ?? []), booking])
  }
  const plans = new Map(
    attendance.flatMap(({ userId, shiftSchedules }) => (shiftSchedules ?? []).map(plan => [keyOf(userId, plan.shiftDate), plan] as const)),
  )

  const columns = [undefined, ...staff].map((each): WeekColumn => ({
    staff: each,
    cells: days.map(({ start }) => {
      const key = keyOf(each?.id, start)
      return { bookings: booked.get(key) ?? [], plan: each && plans.get(key) }
    }),
  }))
  return { days, columns }
}

export type WeekBoard = ReturnType<typeof buildWeek>

export function planText(plan: ShiftSchedule | undefined, isClosed: boolean): { short: string; long: string } | undefined {
  if (isClosed) return { short: '公', long: '全员公休' }
  if (!plan) return undefined
  if (plan.type === 'VOCATION') return { short: '休', long: '休假' }
  const { name = '', shortName = '', checkInTime, checkOutTime } = plan.shift ?? {}
  const time = (value?: EpochMs | string) => (typeof value === 'string' ? value : formatTime(value, 'HH:mm'))
  return { short: shortName, long: `${name}: ${time(checkInTime)} ~ ${time(checkOutTime)}` }
}
