import { clamp } from '@/core/format/values'
import type { StaffAttendance, ShiftSchedule } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { getEffectivePlan, getShiftSpan, type DayBook } from '../../availability'
import { isHoliday, type BookingHours } from '@/salon/booking/hours'
import { minute } from '@/salon/booking/span'
import type { BoardStaff } from '../board-staff'

/** A part of the day, in minutes since midnight. */
export interface MinuteSpan {
  from: number
  to: number
}

/** The column of an employee, or one of the columns for unassigned bookings. */
export interface Column {
  /** The employee's id, or a negative number for unassigned bookings. Unlike the index of the column, it stays the same after a reload. */
  id: Id
  staff?: StaffUser
  isOwn: boolean
  plan?: ShiftSchedule
  /** The working hours; `undefined` without a planned shift, on a day off, and if the shop takes bookings outside of shifts. */
  shift?: MinuteSpan
  hasCheckedIn: boolean
  /** The entry that blocks the employee's whole day. */
  absence?: Booking
}

/** A booking or blocked time, with its position on the board. */
export interface Block extends MinuteSpan {
  entry: Booking
  column: number
  /** Entries at the same time share a column: `lane` is the index of this entry among them, `lanes` is their number. */
  lane: number
  lanes: number
  isOthers: boolean
  /** Whether the entry no longer fits the board's slots, because the shop has changed their length. It can't be changed on the board. */
  isMisaligned: boolean
  /** The name of the booked employee, if that employee has left the shop. The booking is then shown as unassigned. */
  formerEmployee?: string
}

export interface DayBoard extends MinuteSpan {
  columns: Column[]
  blocks: Block[]
  /** The number of columns for unassigned bookings. They are the first columns. */
  lanes: number
  unassigned: number
  isClosed: boolean
}

interface Needs {
  /** Midnight of the day. */
  day: EpochMs
  hours: BookingHours
  staff: BoardStaff
  book: DayBook
}

const minutesPerDay = 1440
const minuteInDay = (time: EpochMs, day: EpochMs) => clamp(Math.round((time - day) / minute), 0, minutesPerDay)

export const overlaps = (one: MinuteSpan, other: MinuteSpan) => one.from < other.to && other.from < one.to

function extendToSlots({ from, to }: MinuteSpan, { slot }: BookingHours) {
  const isMidSlot = (time: number) => slot === 30 && (time % 60 === 15 || time % 60 === 45)
  const isMisaligned = isMidSlot(from) || isMidSlot(to)
  return { from: isMidSlot(from) ? from - 15 : from, to: isMidSlot(to) ? to + 15 : to, isMisaligned }
}

function addToFreeLane(lanes: MinuteSpan[][], span: MinuteSpan) {
  const free = lanes.findIndex(lane => !lane.some(each => overlaps(each, span)))
  const index = free < 0 ? lanes.push([]) - 1 : free
  lanes[index]!.push(span)
  return index
}

/** Puts overlapping entries of an employee side by side in the column. */
function setLanes(blocks: Block[]) {
  const sorted = [...blocks].sort((one, other) => one.from - other.from || other.to - one.to)
  let group: Block[] = []
  let lanes: MinuteSpan[][] = []
  let end = -1
  const setLaneCount = () => group.forEach(block => (block.lanes = lanes.length))
  for (const block of sorted) {
    if (block.from >= end) {
      setLaneCount()
      group = []
      lanes = []
    }
    block.lane = addToFreeLane(lanes, block)
    group.push(block)
    end = Math.max(end, block.to)
  }
  setLaneCount()
}

/** Creates an employee's column of the board. The caller has to set `absence` if an entry blocks the whole day. */
function createColumn(staff: StaffUser, isOwn: boolean, attendance: readonly StaffAttendance[], { day, hours }: Needs): Column {
  const schedule = attendance.find(({ userId }) => userId === staff.id)
  const plan = schedule && getEffectivePlan(schedule)
  const { start, end } = plan && plan.type !== 'VOCATION' && !hours.outOfShift ? getShiftSpan(plan, hours, day) : {}
  return {
    id: staff.id,
    staff,
    isOwn,
    plan,
    shift: start !== undefined && end !== undefined ? { from: minuteInDay(start, day), to: minuteInDay(end, day) } : undefined,
    hasCheckedIn: !!schedule?.attendanceRecords?.length,
  }
}

/**
 * Arranges the bookings and blocked times of a shop's day in columns. If there are bookings outside the opening hours, the board starts
 * earlier or ends later.
 */
export function buildDay(needs: Needs): DayBoard {
  const { day, hours, staff, book } = needs
  const entries = book.bookings.filter(({ status, startTime, endTime }) => status !== 'CANCEL' && startTime && endTime)
  const slotsOf = (entry: Booking) => extendToSlots({ from: minuteInDay(entry.startTime, day), to: minuteInDay(entry.endTime, day) }, hours)
  const isAppointment = ({ isOccupy }: Booking) => isOccupy === 'N'

  const spans = entries.filter(isAppointment).map(slotsOf)
  const from = Math.min(hours.opens, ...spans.map(each => Math.floor(each.from / 60) * 60))
  const to = Math.max(hours.closes, ...spans.map(each => Math.ceil(each.to / 60) * 60))

  const columns = staff.shown.map(each => createColumn(each, staff.isOwn(each.id), book.attendance, needs))
  /**
   * Whether an entry has no employee. On a board with all employees, this includes bookings of employees who have left the shop, because
   * they need a new employee.
   */
  const isUnassigned = ({ userId, isOccupy }: Booking) =>
    !userId || (staff.showsAllStaff && isOccupy === 'N' && !columns.some(({ id }) => id === userId))
  const unassignedEntries = entries.filter(isUnassigned).sort((one, other) => (one.createTs ?? 0) - (other.createTs ?? 0))
  const lanes: MinuteSpan[][] = []
  const unassigned = unassignedEntries.map((entry): Block => {
    const span = slotsOf(entry)
    return {
      entry,
      ...span,
      column: addToFreeLane(lanes, span),
      lane: 0,
      lanes: 1,
      isOthers: !staff.canChangeUnassigned,
      formerEmployee: entry.userName ?? undefined,
    }
  })
  // Adds an empty column, in which the user can create unassigned bookings.
  const free = lanes.length + 1

  const assigned = entries.flatMap((entry): Block[] => {
    const index = columns.findIndex(({ id }) => id === entry.userId)
    if (index < 0) return []
    const column = columns[index]!
    const common = { entry, column: free + index, lane: 0, lanes: 1, isOthers: staff.seesOthers && !column.isOwn }
    if (entry.isOccupy !== 'A') return [{ ...common, ...slotsOf(entry) }]
    column.absence = entry
    return [{ ...common, from, to, isMisaligned: false }]
  })
  for (const index of columns.keys()) {
    setLanes(assigned.filter(({ column, entry }) => column === free + index && entry.isOccupy !== 'A'))
  }

  return {
    from,
    to,
    columns: [...Array.from({ length: free }, (_, lane): Column => ({ id: -lane - 1, isOwn: true, hasCheckedIn: false })), ...columns],
    blocks: [...unassigned, ...assigned].filter(block => block.to > block.from && overlaps(block, { from, to })),
    lanes: free,
    unassigned: unassigned.length,
    isClosed: isHoliday(book.holidays, day),
  }
}

/**
 * Returns the number of all bookings of a day, and of those that belong to the user or the user's group (`own`). Unassigned bookings only
 * count in `all`.
 */
export function countBookings({ blocks }: DayBoard): { all: number; own: number } {
  const bookings = blocks.filter(({ entry }) => entry.isOccupy === 'N')
  return { all: bookings.length, own: bookings.filter(({ entry, isOthers }) => entry.userId && !isOthers).length }
}

export const columnOf = ({ columns }: DayBoard, id: Id) => columns.find(column => column.id === id)
export const blockOf = (board: DayBoard | undefined, id: Id | undefined) => board?.blocks.find(({ entry }) => entry.id === id)
