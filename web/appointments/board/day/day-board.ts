import type { StaffAttendance, ShiftSchedule } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { planOf, shiftSpan, type DayBook } from '@/salon/booking/availability'
import { isHoliday, type BookingHours } from '@/salon/booking/hours'
import { minute } from '@/salon/booking/span'
import type { BoardStaff } from '../board-staff'

/** A part of the day, in minutes since midnight. */
export interface Stretch {
  from: number
  to: number
}

/** The column of an employee, or one of those for unassigned bookings. */
export interface Column {
  /** The employee's id, or a negative number for unassigned bookings. Positions change with every reload, this doesn't. */
  id: Id
  staff?: StaffUser
  isOwn: boolean
  plan?: ShiftSchedule
  /** The working hours; `undefined` if the employee can be booked at any time. */
  shift?: Stretch
  /** Whether the employee has checked in that day. */
  hasCome: boolean
  /** The entry that blocks the employee's whole day. */
  absence?: Booking
}

/** The position of a booking or of blocked time on the board. */
export interface Block extends Stretch {
  entry: Booking
  /** Index of its column. */
  column: number
  /** Bookings at the same time share their column: the position among them, and their number. */
  lane: number
  lanes: number
  /** Whether it belongs to a colleague. */
  isOthers: boolean
  /** Whether its time no longer fits the board, since the shop has changed the length of its slots. It can't be changed here. */
  isCovered: boolean
  /** The name of an employee who has left; the booking is then in a column for unassigned ones. */
  formerEmployee?: string
}

export interface DayBoard extends Stretch {
  columns: Column[]
  blocks: Block[]
  /** The number of columns for unassigned bookings, which come first. */
  lanes: number
  /** The number of unassigned bookings. */
  unassigned: number
  isClosed: boolean
}

interface Needs {
  /** Midnight. */
  day: EpochMs
  hours: BookingHours
  staff: BoardStaff
  book: DayBook
}

const wholeDay = 1440
const inDay = (time: EpochMs, day: EpochMs) => Math.max(0, Math.min(wholeDay, Math.round((time - day) / minute)))

export const meets = (one: Stretch, other: Stretch) => one.from < other.to && other.from < one.to

/** Extends a booking that starts or ends at a quarter to the slots of a board with half hours. */
function widen({ from, to }: Stretch, { slot }: BookingHours) {
  const isOff = (time: number) => slot === 30 && (time % 60 === 15 || time % 60 === 45)
  const isCovered = isOff(from) || isOff(to)
  return { from: isOff(from) ? from - 15 : from, to: isOff(to) ? to + 15 : to, isCovered }
}

/** Adds a booking to the first lane where it overlaps no other, and returns the lane's index. */
function findLane(lanes: Stretch[][], stretch: Stretch) {
  const free = lanes.findIndex(lane => !lane.some(each => meets(each, stretch)))
  const place = free < 0 ? lanes.push([]) - 1 : free
  lanes[place]!.push(stretch)
  return place
}

/** Arranges the bookings of an employee: those that overlap share the column. */
function shareColumn(blocks: Block[]) {
  const sorted = [...blocks].sort((one, other) => one.from - other.from || other.to - one.to)
  let group: Block[] = []
  let lanes: Stretch[][] = []
  let end = -1
  const close = () => group.forEach(block => (block.lanes = lanes.length))
  for (const block of sorted) {
    if (block.from >= end) {
      close()
      group = []
      lanes = []
    }
    block.lane = findLane(lanes, block)
    group.push(block)
    end = Math.max(end, block.to)
  }
  close()
}

function createColumn(staff: StaffUser, isOwn: boolean, attendance: readonly StaffAttendance[], { day, hours }: Needs): Column {
  const schedule = attendance.find(({ userId }) => userId === staff.id)
  const plan = schedule && planOf(schedule)
  const { start, end } = plan && plan.type !== 'VOCATION' && !hours.outOfShift ? shiftSpan(plan, hours, day) : {}
  return {
    id: staff.id,
    staff,
    isOwn,
    plan,
    shift: start !== undefined && end !== undefined ? { from: inDay(start, day), to: inDay(end, day) } : undefined,
    hasCome: !!schedule?.attendanceRecords?.length,
  }
}

/** Arranges a day of a shop. It is extended beyond the opening hours if there are bookings. */
export function buildDay(needs: Needs): DayBoard {
  const { day, hours, staff, book } = needs
  const entries = book.bookings.filter(({ status, startTime, endTime }) => status !== 'CANCEL' && startTime && endTime)
  const place = (entry: Booking) => widen({ from: inDay(entry.startTime, day), to: inDay(entry.endTime, day) }, hours)
  const isAppointment = ({ isOccupy }: Booking) => isOccupy === 'N'

  const stretches = entries.filter(isAppointment).map(place)
  const from = Math.min(hours.opens, ...stretches.map(each => Math.floor(each.from / 60) * 60))
  const to = Math.max(hours.closes, ...stretches.map(each => Math.ceil(each.to / 60) * 60))

  const columns = staff.shown.map(each => createColumn(each, staff.isOwn(each.id), book.attendance, needs))
  /** Bookings of employees who have left have no column of their own: they need a new employee, too. */
  const isUnassigned = ({ userId, isOccupy }: Booking) =>
    !userId || (staff.isComplete && isOccupy === 'N' && !columns.some(({ id }) => id === userId))
  const open = entries.filter(isUnassigned).sort((one, other) => one.createTs - other.createTs)
  const lanes: Stretch[][] = []
  const unassigned = open.map((entry): Block => {
    const stretch = place(entry)
    return { entry, ...stretch, column: findLane(lanes, stretch), lane: 0, lanes: 1, isOthers: !staff.mayTakeOpen, formerEmployee: entry.userName ?? undefined }
  })
  // One column stays empty for new bookings.
  const free = lanes.length + 1

  const assigned = entries.flatMap((entry): Block[] => {
    const index = columns.findIndex(({ id }) => id === entry.userId)
    if (index < 0) return []
    const column = columns[index]!
    const common = { entry, column: free + index, lane: 0, lanes: 1, isOthers: staff.seesOthers && !column.isOwn }
    if (entry.isOccupy !== 'A') return [{ ...common, ...place(entry) }]
    column.absence = entry
    return [{ ...common, from, to, isCovered: false }]
  })
  for (const index of columns.keys()) {
    shareColumn(assigned.filter(({ column, entry }) => column === free + index && entry.isOccupy !== 'A'))
  }

  return {
    from,
    to,
    columns: [...Array.from({ length: free }, (_, lane): Column => ({ id: -lane - 1, isOwn: true, hasCome: false })), ...columns],
    blocks: [...unassigned, ...assigned].filter(block => block.to > block.from && meets(block, { from, to })),
    lanes: free,
    unassigned: unassigned.length,
    isClosed: isHoliday(book.holidays, day),
  }
}

/** Counts the bookings by state. Blocked time isn't counted as an open booking. */
export function countStates(bookings: readonly Booking[]) {
  const count = (wanted: Booking['status']) =>
    bookings.filter(({ status, isOccupy }) => status === wanted && (wanted !== 'NORMAL' || isOccupy === 'N')).length
  return (['NORMAL', 'CONSULT', 'BILL', 'SETTLED', 'EXPIRED'] as const).map(status => ({ status, count: count(status) }))
}

export const columnOf = ({ columns }: DayBoard, id: Id) => columns.find(column => column.id === id)
export const blockOf = (board: DayBoard | undefined, id: Id | undefined) => board?.blocks.find(({ entry }) => entry.id === id)
