import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import type { Day } from '@/kit/date-picker/calendar'
import type { IconName } from '@/kit/icon/icon-names'
import { formatShiftTime } from './format-shift-time'

export interface AttendanceDay {
  day: Day
  schedule?: Partial<ShiftSchedule>
  record?: AttendanceRecord
}

export interface CalendarContext {
  /** Today by the server's clock. */
  today: Day
  holidays: ReadonlySet<Day>
}

export type Fault = 'exception' | 'late' | 'early' | 'absent'

/** The symbols in calendars and in the roster. The card of a day shows lateness in its own colours (`attend-info.vue`). */
export const marks = {
  late: { icon: 'clock-exclamation', word: '迟到', color: 'var(--bad)' },
  early: { icon: 'door-exit', word: '早退', color: 'var(--bad)' },
  exception: { icon: 'alert-triangle', word: '异常', color: 'var(--bad)' },
  absent: { icon: 'user-x', word: '未出勤', color: 'var(--bad)' },
  dayOff: { icon: 'beach', word: '休息', color: 'var(--ok)' },
  holiday: { icon: 'confetti', word: '全员公休', color: 'var(--warn)' },
} as const satisfies Record<Fault | 'dayOff' | 'holiday', { icon: IconName; word: string; color: string }>

export interface DayMarks {
  plan?: 'shift' | 'dayOff' | 'holiday'
  /** The short name of the shift. */
  label: string
  faults: Fault[]
}

const faultsOfChecks: Partial<Record<NonNullable<AttendanceRecord['checkStatus']>, Fault[]>> = {
  LATE: ['late'],
  EARLY: ['early'],
  LATE_EARLY: ['late', 'early'],
  NOWORK: ['absent'],
}

/**
 * Returns the irregularities of a day. An employee who hasn't come to a planned shift is "absent" when the day is over, or as soon as the
 * server says so. Without a planned shift, a remark without a check-in has the same effect. On a day off, the only possible irregularity is
 * "exception".
 */
function findFaults({ record }: AttendanceDay, plan: DayMarks['plan'], isPast: boolean): Fault[] {
  // A record that only has a remark doesn't count as attendance.
  const isMissing = record?.checkStatus === 'REMARK' ? plan !== 'dayOff' : !record && plan === 'shift'
  if (isMissing) return isPast ? ['absent'] : []
  const { status, checkStatus = 'NORMAL' } = record ?? {}
  const ofChecks = plan === 'dayOff' ? [] : (faultsOfChecks[checkStatus] ?? [])
  return status === 'EXCEPTION' ? ['exception', ...ofChecks] : ofChecks
}

/**
 * Whether an employee's shift has begun today without a check-in, also after the shift has ended. `clock` is the time in the salon, such as
 * "09:05".
 */
export function isCheckInMissing({ day, schedule, record }: AttendanceDay, { today }: CalendarContext, clock: string) {
  const start = schedule?.type === 'NORMAL' && schedule.shift?.checkInTime
  return day === today && !!start && formatShiftTime(start) < clock && (!record || record.checkStatus === 'REMARK')
}

/**
 * Returns an employee's shift or day off, and irregularities such as being late. Doesn't mark an employee who hasn't checked in yet today
 * (see `isCheckInMissing`).
 */
export function getDayMarks(attendance: AttendanceDay, { today, holidays }: CalendarContext): DayMarks {
  const { day, schedule } = attendance
  if (holidays.has(day)) return { plan: 'holiday', label: '', faults: [] }
  const plan = schedule && (schedule.type === 'VOCATION' ? 'dayOff' : 'shift')
  return {
    plan,
    label: plan === 'shift' ? schedule?.shift?.shortName || '--' : '',
    faults: findFaults(attendance, plan, day < today),
  }
}
