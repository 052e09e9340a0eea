import dayjs from 'dayjs'
import { formatTime, type Time } from '@/core/format/dates'
import type { EpochMs } from '@/core/wire'

/** An employee's attendance on a day. */
export interface AttendanceDay {
  timeplate: EpochMs
  /** Check-in and check-out. */
  attendInfo?: AttendanceRecord | null
  /** The planned shift. */
  shiftInfo?: { type?: string; shift?: Shift } | null
  /** The remark if the day has no record. */
  remark?: string
}

interface Shift {
  name?: string
  checkInTime?: Time
  checkOutTime?: Time
}

interface AttendanceRecord {
  checkInTime?: Time | null
  checkOutTime?: Time | null
  status?: 'NORMAL' | 'EXCEPTION'
  checkStatus?: 'NORMAL' | 'LATE' | 'EARLY' | 'LATE_EARLY' | 'REMARK' | 'NOWORK'
  remark?: string
  shift?: unknown
}

export interface CheckEntry {
  name: string
  time: string
  isAbnormal: boolean
  /** Whether a check-in or check-out is missing. */
  isMissed: boolean
}

/** An irregularity of the day with its remark. */
export interface Trouble {
  icons: string[]
  /** Ends with a colon if a remark follows or can be added. */
  words: string
  remark?: string
}

interface Fault {
  icon?: string
  word?: string
}

const exception = 'qyr-weworkm-yichang'
const late: Fault = { icon: 'qyr-weworkm-chidao', word: '迟到' }
const early: Fault = { icon: 'qyr-weworkm-zaotui', word: '早退' }
const absent = { icon: 'qyr-weworkm-weichuqin', word: '未出勤' }
const checks: Partial<Record<string, Fault>> = {
  LATE: late,
  EARLY: early,
  NOWORK: { icon: absent.icon },
}

const clock = (time?: Time | null) => formatTime(time, 'HH:mm')

function headlineOf({ shiftInfo }: Partial<AttendanceDay>) {
  if (!shiftInfo) return '抱歉~管理员还未为您设置任何班次！'
  if (shiftInfo.type === 'VOCATION') return '今日休假！'
  const { name = '', checkInTime, checkOutTime } = shiftInfo.shift ?? {}
  return `${name} ${clock(checkInTime)} ~ ${clock(checkOutTime)}`
}

function entriesOf({ checkInTime, checkOutTime, checkStatus, status }: AttendanceRecord): CheckEntry[] {
  const entry = (name: string, time: Time | null | undefined, fault: string) => {
    const isMissed = status === 'EXCEPTION' && !time
    return { name, time: isMissed ? '超时未打卡' : clock(time), isAbnormal: isMissed || !!checkStatus?.includes(fault), isMissed }
  }
  return [entry('上班打卡', checkInTime, 'LATE'), entry('下班打卡', checkOutTime, 'EARLY')]
}

/** Returns the irregularity of a record, if there is one. */
function troubleOf({ checkStatus = 'NORMAL', status, shift, remark }: AttendanceRecord, canEdit: boolean): Trouble {
  const isException = status === 'EXCEPTION'
  const colon = remark || canEdit || (isException && !shift) ? '：' : ''
  if (checkStatus === 'REMARK') return { icons: [absent.icon], words: absent.word + colon, remark }
  const faults = checkStatus === 'LATE_EARLY' ? [late, early] : shift ? [checks[checkStatus] ?? {}] : []
  if (!isException && !faults.length) return { icons: [], words: '', remark }
  const marks = [isException ? { icon: exception, word: '异常' } : {}, ...faults]
  return {
    icons: marks.flatMap(({ icon }) => icon ?? []),
    words: marks.map(({ word = '' }) => word).join('') + colon,
    remark,
  }
}

/** Returns everything the card shows. */
export function describeDay(day: Partial<AttendanceDay>, holidays: readonly string[] = [], canEdit = false) {
  const { timeplate, attendInfo: record, shiftInfo, remark } = day
  if (!timeplate) return { headline: '' }
  if (holidays.includes(formatTime(timeplate))) return { headline: '全员公休' }

  const headline = headlineOf(day)
  const isFree = shiftInfo?.type === 'VOCATION'
  if (record) {
    const { checkStatus = 'NORMAL', status = 'NORMAL' } = record
    const isNormal = checkStatus === 'NORMAL' && status === 'NORMAL'
    return {
      headline,
      entries: record.shift && !isFree ? entriesOf(record) : undefined,
      trouble: isNormal ? undefined : troubleOf(record, canEdit),
    }
  }
  if (!shiftInfo || isFree || !dayjs(timeplate).isBefore(dayjs(), 'day')) return { headline }
  const missing = { time: '--', isAbnormal: true, isMissed: false }
  return {
    headline,
    entries: [{ name: '上班打卡', ...missing }, { name: '下班打卡', ...missing }],
    trouble: { icons: [absent.icon], words: absent.word + (canEdit ? '：' : ''), remark },
  }
}
