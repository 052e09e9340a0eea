import type { CheckWindows, SavedShift } from '@/core/records/attendance'

/** A period in minutes since midnight of the shift's day; from 1440 on it is the next day. */
export interface Window {
  from: number
  until: number
}

/** When employees can check in, and out. */
export interface Windows {
  arrival: Window
  departure: Window
}

const day = 1440

/** From 04:00 until 03:50 of the next day. */
const usual: Window = { from: 240, until: day + 230 }

/** Reads "9:30", or "03:50_1" for the next day. */
export function readMinutes(text: string) {
  const [time = '', nextDay] = text.split('_')
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return (nextDay === '1' ? day : 0) + hours * 60 + minutes
}

const two = (value: number) => String(value).padStart(2, '0')
const clock = (minutes: number) => `${two(Math.floor((minutes % day) / 60))}:${two(minutes % 60)}`

/** "03:50_1", as the time picker writes it. */
export const writeMinutes = (minutes: number) => `${clock(minutes)}_${Math.floor(minutes / day)}`

/** "次日 03:50" */
export const minutesText = (minutes: number) => (minutes < day ? '' : '次日 ') + clock(minutes)

const windowOf = (start?: string, length?: number): Window => {
  const from = start ? readMinutes(start) : usual.from
  return start && length ? { from, until: from + length } : usual
}

export const hasWindows = ({ checkInTimeStart, checkInTimeLen }: CheckWindows) => !!(checkInTimeStart && checkInTimeLen)

export const windowsOf = ({ checkInTimeStart, checkInTimeLen, checkOutTimeStart, checkOutTimeLen }: CheckWindows): Windows => ({
  arrival: windowOf(checkInTimeStart, checkInTimeLen),
  departure: windowOf(checkOutTimeStart, checkOutTimeLen),
})

export const toSaved = ({ arrival, departure }: Windows): Required<CheckWindows> => ({
  checkInTimeStart: clock(arrival.from),
  checkInTimeLen: arrival.until - arrival.from,
  checkOutTimeStart: clock(departure.from),
  checkOutTimeLen: departure.until - departure.from,
})

type Edge = 'arrival from' | 'arrival until' | 'departure from' | 'departure until'

export interface WindowProblem {
  text: string
  edges: Edge[]
}

/** Returns what is wrong with the windows of a shift, or `undefined`. Of several problems, the last one is explained. */
export function findProblem(
  { arrival, departure }: Windows, { checkInTime, checkOutTime }: Pick<SavedShift, 'checkInTime' | 'checkOutTime'>,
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
    [departure.until - arrival.from >= day, tooLong, ['arrival from', 'departure until']],
    [arrival.until - arrival.from >= day, tooLong, ['arrival from', 'arrival until']],
    [departure.until - departure.from >= day, tooLong, ['departure from', 'departure until']],
  ]
  const failed = checks.filter(([hasFailed]) => hasFailed)
  const last = failed.at(-1)
  return last && { text: last[1], edges: [...new Set(failed.flatMap(([, , edges]) => edges))] }
}
