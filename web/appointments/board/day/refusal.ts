import type { EpochMs, Id } from '@/core/wire'
import type { BookingHours } from '@/salon/booking/hours'
import { formatMinutes } from '@/salon/booking/span'
import { refusals } from '../../refusals'
import { columnOf, overlaps, type Block, type Column, type DayBoard, type MinuteSpan } from './day-board'

export interface BoardPosition extends MinuteSpan {
  columnId: Id
}

interface Circumstances {
  hours: BookingHours
  /** The first minute of the day that can still be booked. */
  earliest: number
  /** Id of the booking that is being moved. Its own time counts as free. */
  moved?: Id
}

const isOnShift = ({ plan, shift }: Column, position: MinuteSpan) =>
  plan?.type !== 'VOCATION' && (!shift || (position.from >= shift.from && position.to <= shift.to))

/** Returns the reason why a time can't be booked. The server checks this, too (`merchant/appointments/availability.ts`). */
export function findRefusal(board: DayBoard, position: BoardPosition, { hours, earliest, moved }: Circumstances): string | undefined {
  const column = columnOf(board, position.columnId)
  if (!column || board.isClosed || position.from < hours.opens || position.to > hours.closes) return refusals.closed
  if (position.from < earliest) return '过去时间不可选择！'
  if (!isOnShift(column, position)) return '考勤外时间不可预约！'
  // Allows overlapping bookings without an employee, because the board shows them in separate columns.
  if (!column.staff) return undefined
  const isTaken = board.blocks.some(
    block => board.columns[block.column] === column && block.entry.id !== moved && overlaps(block, position),
  )
  return isTaken ? '该时间段已被占用！' : undefined
}

/** Returns the first time of a day that can still be booked, in minutes since midnight. Can be after closing time; 0 for future days. */
export function earliestMinute(day: EpochMs, now: EpochMs, { opens, slot }: BookingHours) {
  const minutes = Math.floor((now - day) / 60_000)
  if (minutes < 0) return 0
  return opens + Math.max(0, Math.ceil((minutes + 1 - opens) / slot)) * slot
}

const bookingText = ({ from, entry }: Block) => `${formatMinutes(from)} ${entry.customer?.name ?? '--'}`

/** Returns why an employee can't get a day off (`forDayOff`) or be blocked for the whole day, such as an unsettled booking. */
export function findAbsenceRefusal(board: DayBoard, columnId: Id, forDayOff: boolean): string | undefined {
  const column = columnOf(board, columnId)
  if (!column) return refusals.closed
  const { plan, hasCheckedIn, absence } = column
  if (!forDayOff && plan?.type === 'VOCATION') return '该员工休假中！'
  if (forDayOff && hasCheckedIn) return '该员工这天已有考勤记录，不能设置休假！'
  const open = ['BILL', 'NORMAL', 'EXPIRED']
  const booked = board.blocks.filter(
    block => board.columns[block.column] === column && block.entry.isOccupy === 'N' && open.includes(block.entry.status),
  )
  if (booked.length) return `该员工当天存在未结算预约！${booked.slice(0, 3).map(bookingText).join('、')}${booked.length > 3 ? '等' : ''}`
  return absence && '该员工当天已被占用！'
}
