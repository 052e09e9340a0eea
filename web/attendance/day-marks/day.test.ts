import { expect, test } from 'vitest'
import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import { describeDay } from './day'
import { getDayMarks, isCheckInMissing } from './marks'

const today = { today: '2026/12/23', holidays: new Set(['2026/12/25']) }
const at = (time: string) => Date.parse(`2026-12-22T${time}:00+08:00`)
const schedule: Partial<ShiftSchedule> = {
  type: 'NORMAL',
  shift: { name: '早班', shortName: '早', checkInTime: at('09:00'), checkOutTime: '18:00' },
}
const dayOff: Partial<ShiftSchedule> = { type: 'VOCATION' }
const record = (more: AttendanceRecord) =>
  ({ checkInTime: at('09:00'), checkOutTime: at('18:00'), status: 'NORMAL', checkStatus: 'NORMAL', ...more }) as const

interface Case {
  day?: string
  schedule?: Partial<ShiftSchedule>
  record?: AttendanceRecord
  canEdit?: boolean
}

const normal = '早班 09:00 ~ 18:00'
const missed = '--:-- 未打卡!'

/** For each case, the marks in the calendar and the roster, and the texts of the day's card. "!" marks an emphasised entry. */
test.each<[string, Case, marks: string, card: string]>([
  ['a holiday', { day: '2026/12/25', schedule, record: record({ checkStatus: 'LATE' }) }, 'holiday', '全员公休'],
  ['no shift', {}, '', '抱歉~管理员还未为您设置任何班次！'],
  [
    'a remark without a shift',
    { record: { checkStatus: 'REMARK', remark: '外出' } },
    'absent',
    '抱歉~管理员还未为您设置任何班次！ | 未出勤：外出',
  ],
  ['a good day', { schedule, record: record({}) }, 'shift 早', `${normal} | 09:00 正常 | 18:00 正常`],
  [
    'late',
    { schedule, record: record({ checkStatus: 'LATE', checkInTime: at('09:05') }) },
    'shift 早 late',
    `${normal} | 09:05 迟到! | 18:00 正常 | 迟到`,
  ],
  [
    'early, with a remark',
    { schedule, record: record({ checkStatus: 'EARLY', remark: '送医' }) },
    'shift 早 early',
    `${normal} | 09:00 正常 | 18:00 早退! | 早退：送医`,
  ],
  [
    'late and early',
    { schedule, record: record({ checkStatus: 'LATE_EARLY' }) },
    'shift 早 late early',
    `${normal} | 09:00 迟到! | 18:00 早退! | 迟到早退`,
  ],
  [
    'no check-out',
    { schedule, record: record({ checkStatus: 'LATE', status: 'EXCEPTION', checkOutTime: null }), canEdit: true },
    'shift 早 exception late',
    `${normal} | 09:00 迟到! | --:-- 超时未打卡! | 异常迟到：`,
  ],
  [
    'neither check-in nor check-out',
    { schedule, record: { status: 'EXCEPTION', checkStatus: 'NORMAL', shift: schedule.shift } },
    'shift 早 exception',
    `${normal} | --:-- 超时未打卡! | --:-- 超时未打卡! | 异常`,
  ],
  [
    'still at work',
    { day: '2026/12/23', schedule, record: record({ checkOutTime: null }) },
    'shift 早',
    `${normal} | 09:00 正常 | --:-- 未打卡`,
  ],
  [
    'came on a day off',
    { schedule: dayOff, record: record({ status: 'EXCEPTION', checkStatus: 'LATE' }) },
    'dayOff exception',
    '今日休假！ | 异常',
  ],
  [
    'a remark on a day off',
    { schedule: dayOff, record: { status: 'NORMAL', checkStatus: 'REMARK', remark: '换休' } },
    'dayOff',
    '今日休假！ | 换休',
  ],
  ['stayed away', { schedule }, 'shift 早 absent', `${normal} | ${missed} | ${missed} | 未出勤`],
  [
    'stayed away, with a remark',
    { schedule, record: { checkStatus: 'REMARK', remark: '病假' } },
    'shift 早 absent',
    `${normal} | ${missed} | ${missed} | 未出勤：病假`,
  ],
  ['today is not over', { day: '2026/12/23', schedule }, 'shift 早', normal],
  [
    'a remark before work',
    { day: '2026/12/23', schedule, record: { checkStatus: 'REMARK', remark: '晚到' } },
    'shift 早',
    `${normal} | 晚到`,
  ],
  ['a later day', { day: '2026/12/28', schedule }, 'shift 早', normal],
])('%s', (_, { day = '2026/12/22', canEdit, ...given }, marks, card) => {
  const { plan, label, faults } = getDayMarks({ day, ...given }, today)
  expect([plan, label, ...faults].filter(Boolean).join(' ')).toBe(marks)
  const { shift, notice, entries, trouble } = describeDay({ day, ...given }, today, canEdit)
  const checks = entries.map(({ time, note, tone }) => `${time} ${note}${tone === 'bad' ? '!' : ''}`)
  expect([shift, notice, ...checks, trouble && trouble.words + (trouble.remark ?? '')].filter(Boolean).join(' | ')).toBe(card)
})

test.each<[string, Case, clock: string, isMissing: boolean]>([
  ['before the shift', { schedule }, '08:59', false],
  ['after the start of the shift', { schedule }, '09:01', true],
  ['after a check-in', { schedule, record: record({ checkOutTime: null }) }, '09:01', false],
  ['with only a remark', { schedule, record: { checkStatus: 'REMARK', remark: '晚到' } }, '09:01', true],
  ['on a day off', { schedule: dayOff }, '09:01', false],
  ['on another day', { day: '2026/12/22', schedule }, '09:01', false],
])('a missing check-in %s', (_, { day = '2026/12/23', ...given }, clock, isMissing) => {
  expect(isCheckInMissing({ day, ...given }, today, clock)).toBe(isMissing)
})
