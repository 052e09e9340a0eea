import type { EpochMs, Id } from '@/core/wire'
import type { BookingHours } from '@/salon/booking/hours'
import { timeText } from '@/salon/booking/span'
import { refusals } from '../../refusals'
import { columnOf, meets, type Block, type Column, type DayBoard, type Stretch } from './day-board'

/** A time in a column of the board. */
export interface Place extends Stretch {
  columnId: Id
}

interface Circumstances {
  hours: BookingHours
  /** The first minute of that day that can still be booked. */
  earliest: number
  /** The booking that is being moved, whose own time is free. */
  moved?: Id
}

const isOnShift = ({ plan, shift }: Column, place: Stretch) =>
  plan?.type !== 'VOCATION' && (!shift || (place.from >= shift.from && place.to <= shift.to))

/** Explains why a time can't be booked. Returns `undefined` if it can. */
export function refusalOf(board: DayBoard, place: Place, { hours, earliest, moved }: Circumstances): string | undefined {
  const column = columnOf(board, place.columnId)
  if (!column || board.isClosed || place.from < hours.opens || place.to > hours.closes) return refusals.closed
  if (place.from < earliest) return '过去时间不可选择！'
  if (!isOnShift(column, place)) return '考勤外时间不可预约！'
  const isTaken = board.blocks.some(block => board.columns[block.column] === column && block.entry.id !== moved && meets(block, place))
  return isTaken ? '该时间段已被占用！' : undefined
}

/** Returns the first time of a day that can still be booked, in minutes since midnight. */
export function earliestOf(day: EpochMs, now: EpochMs, { opens, slot }: BookingHours) {
  const minutes = Math.floor((now - day) / 60_000)
  if (minutes < 0) return 0
  return opens + Math.max(0, Math.ceil((minutes + 1 - opens) / slot)) * slot
}

/** "10:30 顾清扬" */
const bookingText = ({ from, entry }: Block) => `${timeText(from)} ${entry.customer?.name ?? '--'}`

/** Explains why an employee can't be marked as absent for the day. Returns `undefined` if this is possible. */
export function refusalOfAbsence(board: DayBoard, columnId: Id, forLeave: boolean): string | undefined {
  const column = columnOf(board, columnId)
  if (!column) return refusals.closed
  const { plan, hasCome, absence } = column
  if (!forLeave && plan?.type === 'VOCATION') return '该员工休假中！'
  if (forLeave && hasCome) return '该员工这天已有考勤记录，不能设置休假！'
  const open = ['BILL', 'NORMAL', 'EXPIRED']
  const booked = board.blocks.filter(block =>
    board.columns[block.column] === column && block.entry.isOccupy === 'N' && open.includes(block.entry.status))
  if (booked.length) return `该员工当天存在未结算预约！${booked.slice(0, 3).map(bookingText).join('、')}${booked.length > 3 ? '等' : ''}`
  return absence && '该员工当天已被占用！'
}
