import type { Time } from '@/core/format/dates'
import type { ShiftSchedule, StaffAttendance } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import type { NamedRecord } from '@/core/records/named'
import type { EpochMs, Id } from '@/core/wire'
import { isHoliday, roundUpToSlot, type BookingHours } from '@/salon/booking/hours'
import { timeAt, toMinutes, overlap, formatMinutes, type Span } from '@/salon/booking/span'

/** An employee's shift, as it is shown beside the name. */
interface ShiftTag {
  /** Short name of the shift, such as "早". */
  name: string
  /** Start and end, such as "09:00~18:00". */
  time: string
}

/** Returns the start and end of a shift, each rounded up to the next booking slot. Not for days off, which have no times. */
export function getShiftSpan({ shift }: ShiftSchedule, hours: BookingHours, day: Time): Span {
  const edge = (time: Time | undefined, usual: number) => timeAt(day, time ? roundUpToSlot(toMinutes(time), hours) : usual)
  return { start: edge(shift?.checkInTime, hours.opens), end: edge(shift?.checkOutTime, hours.closes) }
}

export const getEffectivePlan = ({ shiftSchedules }: StaffAttendance) =>
  shiftSchedules?.find(({ type, shift }) => type === 'VOCATION' || !!shift)

const timeOfDay = (time: EpochMs) => formatMinutes(toMinutes(time))

function findAbsence(plan: ShiftSchedule | undefined, span: Span, hours: BookingHours) {
  if (!plan) return
  if (plan.type === 'VOCATION') return '休假'
  if (hours.outOfShift) return
  const shift = getShiftSpan(plan, hours, span.start)
  if (span.start < shift.start) return `${timeOfDay(shift.start)}上班`
  if (span.end > shift.end) return `${timeOfDay(shift.end)}下班`
}

export interface DayBook {
  bookings: readonly Booking[]
  attendance: readonly StaffAttendance[]
  holidays: readonly EpochMs[]
}

export interface Availability<Staff extends NamedRecord> {
  staff: Staff
  /** Whether the employee is absent or has another booking at this time. */
  isBusy: boolean
  /** The reason in a few words, if the employee doesn't work at this time. */
  absence?: string
  /** End of the employee's other bookings. Only set if the employee is busy because of them. */
  busyUntil?: EpochMs
  shift?: ShiftTag
}

/**
 * Returns the time at which an employee or a bed is free again: the end of the bookings that overlap with `span`, and of those that
 * follow without a break. Returns `undefined` if none overlaps.
 */
export function findBusyUntil(bookings: readonly Booking[], span: Span) {
  let end: EpochMs | undefined
  for (const { startTime, endTime } of [...bookings].sort((one, other) => one.startTime - other.startTime))
    if (overlap(span, { start: startTime, end: endTime }) || startTime === end) end = Math.max(end ?? 0, endTime)
  return end
}

/**
 * Returns for each employee whether they are free during `span`, and their shift. `changed` is the id of the booking that is being changed;
 * its own time counts as free.
 */
export function checkAvailability<Staff extends NamedRecord>(
  staff: readonly Staff[],
  span: Span,
  { bookings, attendance, holidays }: DayBook,
  hours: BookingHours,
  changed?: Id,
): Availability<Staff>[] {
  const others = bookings.filter(({ id, status }) => id !== changed && status !== 'CANCEL')
  const isClosed = isHoliday(holidays, span.start)
  return staff.map(each => {
    const schedule = attendance.find(({ userId, isReservation }) => userId === each.id && isReservation !== 'N')
    const plan = schedule && getEffectivePlan(schedule)
    const absence = isClosed ? '公休' : findAbsence(plan, span, hours)
    const ownBookings = others.filter(({ userId }) => userId === each.id)
    const busyUntil = absence ? undefined : findBusyUntil(ownBookings, span)
    return {
      staff: each,
      isBusy: !!absence || !!busyUntil,
      absence,
      busyUntil,
      shift: plan && plan.type !== 'VOCATION' && !isClosed ? createShiftTag(plan, hours, span.start) : undefined,
    }
  })
}

function createShiftTag(plan: ShiftSchedule, hours: BookingHours, day: Time): ShiftTag {
  const { start, end } = getShiftSpan(plan, hours, day)
  return { name: plan.shift?.shortName ?? '', time: `${timeOfDay(start)}~${timeOfDay(end)}` }
}
