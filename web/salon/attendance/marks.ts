import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import type { Day } from '@/kit/date-picker/calendar'

/** An employee's shift and attendance on a day. */
export interface AttendanceDay {
  day: Day
  schedule?: Partial<ShiftSchedule>
  record?: AttendanceRecord
}

/** What calendar, roster and day card need to know about any day. */
export interface Today {
  /** Today by the server's clock. */
  today: Day
  /** The days on which the whole shop is closed. */
  holidays: ReadonlySet<Day>
}

export type Fault = 'exception' | 'late' | 'early' | 'absent'

/** The icons and words of the legend. */
export const marks = {
  late: { icon: 'qyr-weworkm-chidao', word: '迟到' },
  early: { icon: 'qyr-weworkm-zaotui', word: '早退' },
  exception: { icon: 'qyr-weworkm-yichang', word: '异常' },
  absent: { icon: 'qyr-weworkm-weichuqin', word: '未出勤' },
  dayOff: { icon: 'qyr-weworkm-xiuxi', word: '休息' },
  holiday: { icon: 'qyr-weworkquanyuangongxiu', word: '全员公休' },
} as const satisfies Record<Fault | 'dayOff' | 'holiday', { icon: string; word: string }>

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

function findFaults({ record }: AttendanceDay, plan: DayMarks['plan'], isPast: boolean): Fault[] {
  // A remark alone is no attendance, but until the evening the employee can still come.
  const isMissing = record ? record.checkStatus === 'REMARK' : plan === 'shift'
  if (isMissing) return isMissing && isPast ? ['absent'] : []
  const { status, checkStatus = 'NORMAL' } = record ?? {}
  const ofChecks = plan === 'dayOff' ? [] : (faultsOfChecks[checkStatus] ?? [])
  return status === 'EXCEPTION' ? ['exception', ...ofChecks] : ofChecks
}

/** Returns what an employee has planned on a day, and what was wrong with it. */
export function marksOf(attendance: AttendanceDay, { today, holidays }: Today): DayMarks {
  const { day, schedule } = attendance
  if (holidays.has(day)) return { plan: 'holiday', label: '', faults: [] }
  const plan = schedule && (schedule.type === 'VOCATION' ? 'dayOff' : 'shift')
  return {
    plan,
    label: plan === 'shift' ? schedule?.shift?.shortName || '--' : '',
    faults: findFaults(attendance, plan, day < today),
  }
}
