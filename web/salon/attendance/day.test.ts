import { beforeEach, expect, test, vi } from 'vitest'
import { describeDay, type AttendanceDay } from './day'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 11, 23, 9) }))

const at = (hour: number, minute = 0, day = 22) => new Date(2026, 11, day, hour, minute).getTime()
const shift = { name: '早班', checkInTime: at(9), checkOutTime: at(18) }
const record = (more: object) => ({ shift, checkInTime: at(9), checkOutTime: at(18), status: 'NORMAL', ...more })

/** The card in one line: "!" marks an abnormal entry, "?" a missed one, and each icon counts. */
function read(day: object, canEdit = false) {
  const { headline, entries = [], trouble } = describeDay({ timeplate: at(0), ...day } as AttendanceDay, ['2026-12-25'], canEdit)
  const checks = entries.map(({ time, isAbnormal, isMissed }) => time + (isAbnormal ? '!' : '') + (isMissed ? '?' : ''))
  const fault = trouble && `${trouble.icons.length} ${trouble.words}${trouble.remark ?? ''}`
  return [headline, ...checks, fault].filter(part => part !== undefined).join(' | ')
}

const shiftInfo = { shift }
const free = { type: 'VOCATION' }
const normal = '早班 09:00 ~ 18:00'

test.each<[string, object, string, boolean?]>([
  ['nothing', { timeplate: undefined }, ''],
  ['a day off for all', { timeplate: at(0, 0, 25), shiftInfo, attendInfo: record({ checkStatus: 'LATE' }) }, '全员公休'],
  ['no shift', {}, '抱歉~管理员还未为您设置任何班次！'],
  ['a good day', { shiftInfo, attendInfo: record({ checkStatus: 'NORMAL' }) }, `${normal} | 09:00 | 18:00`],
  ['late', { shiftInfo, attendInfo: record({ checkStatus: 'LATE', checkInTime: at(9, 5) }) }, `${normal} | 09:05! | 18:00 | 1 迟到`],
  ['late and early', { shiftInfo, attendInfo: record({ checkStatus: 'LATE_EARLY', remark: '送医' }) }, `${normal} | 09:00! | 18:00! | 2 迟到早退：送医`],
  [
    'didn’t check out',
    { shiftInfo, attendInfo: record({ checkStatus: 'LATE', status: 'EXCEPTION', checkOutTime: null }) },
    `${normal} | 09:00! | 超时未打卡!? | 2 异常迟到：`,
    true,
  ],
  ['came on a day off', { shiftInfo: free, attendInfo: { status: 'EXCEPTION', checkInTime: at(9) } }, '今日休假！ | 1 异常：'],
  ['stayed away', { shiftInfo, remark: '病假' }, `${normal} | --! | --! | 1 未出勤病假`],
  ['today is not over', { timeplate: at(0, 0, 23), shiftInfo }, normal],
  ['away, with a remark', { shiftInfo, attendInfo: { checkStatus: 'REMARK', remark: '事假' } }, `${normal} | 1 未出勤：事假`],
])('%s', (_, day, card, canEdit) => {
  expect(read(day, canEdit)).toBe(card)
})
