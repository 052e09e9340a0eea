import type { CheckWindows, SavedShift } from '@/core/records/attendance'
import { minutesOf, parseTimeOfDay } from '@/kit/time-picker/times'
import { formatMinutes } from '@/salon/booking/span'

/** A period in minutes since midnight of the shift's day. Values from 1440 are on the next day. */
export interface Window {
  from: number
  until: number
}

export interface Windows {
  arrival: Window
  departure: Window
}

const minutesPerDay = 1440

/** For shifts without a setting: from 04:00 until 03:50 on the next day, as on the server (`merchant/attendance/check-in.ts`). */
const defaultWindow: Window = { from: 240, until: minutesPerDay + 230 }

/** Converts "9:30" to minutes since midnight. The suffix in "03:50_1" stands for the next day. An empty text is midnight. */
export function readMinutes(text: string) {
  const time = parseTimeOfDay(text)
  return minutesOf(time) + (time.isNextDay ? minutesPerDay : 0)
}

const toTimeOfDay = (minutes: number) => formatMinutes(minutes % minutesPerDay)

/** Formats minutes for the time picker, such as "03:50_1" for 03:50 on the next day. */
export const toPickerTime = (minutes: number) => `${toTimeOfDay(minutes)}_${Math.floor(minutes / minutesPerDay)}`

export const formatWindowEdge = (minutes: number) => (minutes < minutesPerDay ? '' : '次日 ') + toTimeOfDay(minutes)

const readWindow = (start?: string, length?: number): Window => {
  const from = start ? readMinutes(start) : defaultWindow.from
  return start && length ? { from, until: from + length } : defaultWindow
}

export const hasWindows = ({ checkInTimeStart, checkInTimeLen }: CheckWindows) => !!(checkInTimeStart && checkInTimeLen)

/** Returns when employees can check in ("arrival") and out ("departure") for a shift. Missing settings have a default. */
export const readWindows = ({
  checkInTime,
  checkInTimeStart,
  checkInTimeLen,
  checkOutTimeStart,
  checkOutTimeLen,
}: CheckWindows & Partial<Pick<SavedShift, 'checkInTime'>>): Windows => ({
  arrival: readWindow(checkInTimeStart, checkInTimeLen),
  // If only the length is saved, employees can check out from the beginning of the shift.
  departure: readWindow(checkOutTimeStart || checkInTime, checkOutTimeLen),
})

export const toSavedWindows = ({ arrival, departure }: Windows): Required<CheckWindows> => ({
  checkInTimeStart: toTimeOfDay(arrival.from),
  checkInTimeLen: arrival.until - arrival.from,
  checkOutTimeStart: toTimeOfDay(departure.from),
  checkOutTimeLen: departure.until - departure.from,
})

type Edge = 'arrival from' | 'arrival until' | 'departure from' | 'departure until'

export interface WindowProblem {
  text: string
  edges: Edge[]
}

/**
 * Checks the periods for checking in and out. `edges` contains the wrong times of all problems, and `text` explains the last problem. If a
 * period ends before it starts, returns only this problem.
 */
export function findProblem(
  { arrival, departure }: Windows,
  { checkInTime, checkOutTime }: Pick<SavedShift, 'checkInTime' | 'checkOutTime'>,
): WindowProblem | undefined {
  if (arrival.from > arrival.until) {
    return { text: '上班可打卡时间开始时间不能大于结束时间', edges: ['arrival from', 'arrival until'] }
  }
  if (departure.from > departure.until) {
    return { text: '下班可打卡时间开始时间不能大于结束时间', edges: ['departure from', 'departure until'] }
  }
  const [start, end] = [readMinutes(checkInTime), readMinutes(checkOutTime)]
  const outside = '上下班不在可打卡时间范围内'
  const tooLong = '最早到最晚可打卡时间不能超过24小时'
  const checks: [boolean, string, Edge[]][] = [
    [arrival.from > start, outside, ['arrival from']],
    [arrival.until <= start, outside, ['arrival until']],
    [departure.from > end, outside, ['departure from']],
    [departure.until <= end, outside, ['departure until']],
    [departure.until - arrival.from >= minutesPerDay, tooLong, ['arrival from', 'departure until']],
    [arrival.until - arrival.from >= minutesPerDay, tooLong, ['arrival from', 'arrival until']],
    [departure.until - departure.from >= minutesPerDay, tooLong, ['departure from', 'departure until']],
  ]
  const failed = checks.filter(([hasFailed]) => hasFailed)
  const last = failed.at(-1)
  return last && { text: last[1], edges: [...new Set(failed.flatMap(([, , edges]) => edges))] }
}
