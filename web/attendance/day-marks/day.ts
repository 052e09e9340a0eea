import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import type { EpochMs } from '@/core/wire'
import { formatTime, weekdayOf } from '@/core/format/dates'
import type { IconName } from '@/kit/icon/icon-names'
import { marks, getDayMarks, type AttendanceDay, type CalendarContext, type Fault } from './marks'
import { formatShiftTime } from './format-shift-time'

interface CheckEntry {
  name: string
  time: string
  note: string
  tone?: 'ok' | 'bad'
}

interface Trouble {
  icons: IconName[]
  /** Names of the irregularities. A colon at the end separates them from the remark. */
  words: string
  remark?: string
}

export interface DescribedDay {
  title: string
  shift?: string
  /** Text that is shown if there is no shift. */
  notice?: string
  entries: CheckEntry[]
  trouble?: Trouble
}

const notices = { holiday: '全员公休', dayOff: '今日休假！', none: '抱歉~管理员还未为您设置任何班次！' }
const noTime = '--:--'

const shiftText = ({ shift }: Partial<ShiftSchedule>) =>
  `${shift?.name ?? ''} ${formatShiftTime(shift?.checkInTime)} ~ ${formatShiftTime(shift?.checkOutTime)}`

/** `fault` is the name of an irregularity, such as "迟到". */
function describeCheck(name: string, time: EpochMs | null | undefined, { status }: AttendanceRecord, fault?: string): CheckEntry {
  if (time) return { name, time: formatTime(time, 'HH:mm'), note: fault ?? '正常', tone: fault ? 'bad' : 'ok' }
  return status === 'EXCEPTION' ? { name, time: noTime, note: '超时未打卡', tone: 'bad' } : { name, time: noTime, note: '未打卡' }
}

function describeChecks(record: AttendanceRecord, faults: Fault[]): CheckEntry[] {
  const wordOf = (fault: 'late' | 'early') => (faults.includes(fault) ? marks[fault].word : undefined)
  return [
    describeCheck('上班打卡', record.checkInTime, record, wordOf('late')),
    describeCheck('下班打卡', record.checkOutTime, record, wordOf('early')),
  ]
}

/**
 * Returns the texts and icons for an employee's day. The names of irregularities end with a colon if there is a remark or if the user can
 * add one (`canEdit`).
 */
export function describeDay(attendance: AttendanceDay, today: CalendarContext, canEdit = false): DescribedDay {
  const { day, record, schedule } = attendance
  const { plan, faults } = getDayMarks(attendance, today)
  const title = `${formatTime(day, 'M月D日')} ${weekdayOf(day)}`
  if (plan === 'holiday') return { title, notice: notices.holiday, entries: [] }

  const isAbsent = faults.includes('absent')
  const hasMissedChecks = !!record?.shift && record.status === 'EXCEPTION'
  const hasChecks = plan !== 'dayOff' && !!(record?.checkInTime || record?.checkOutTime || hasMissedChecks)
  const remark = record?.remark
  const colon = remark || canEdit ? '：' : ''
  return {
    title,
    ...(plan === 'shift' ? { shift: shiftText(schedule!) } : { notice: notices[plan ?? 'none'] }),
    entries: hasChecks
      ? describeChecks(record!, faults)
      : isAbsent && plan === 'shift'
        ? ['上班打卡', '下班打卡'].map(name => ({ name, time: noTime, note: '未打卡', tone: 'bad' }))
        : [],
    trouble:
      faults.length || remark
        ? {
            icons: faults.map(fault => marks[fault].icon),
            words: faults.map(fault => marks[fault].word).join('') + (faults.length ? colon : ''),
            remark,
          }
        : undefined,
  }
}
