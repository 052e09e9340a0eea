import type { StaffAttendance, ShiftSchedule } from '@/core/records/attendance'
import type { Booking } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import type { EpochMs, Id } from '@/core/wire'
import { planOf, shiftSpan, type DayBook } from '@/salon/booking/availability'
import { isHoliday, type BookingHours } from '@/salon/booking/hours'
import { minute } from '@/salon/booking/span'
import type { BoardStaff } from '../board-staff'

/** A stretch of the day, in its minutes. */
export interface Stretch {
  from: number
  to: number
}

/** One of the staff, or a lane of the appointments that nobody in particular has. */
export interface Column {
  staff?: StaffUser
  isOwn: boolean
  plan?: ShiftSchedule
  /** When she works; nothing when any time will do. */
  shift?: Stretch
  /** She has come to work that day. */
  hasCome: boolean
  /** She is busy all day. */
  absence?: Booking
}

/** An appointment, or time at which somebody is busy otherwise, where it stands on the board. */
export interface Block extends Stretch {
  entry: Booking
  column: number
  /** Its place beside others at the same time, and how many stand there. */
  lane: number
  lanes: number
  /** It's a colleague's: she may look at it at most. */
  isOthers: boolean
  /** Its time fits the board no longer since the shop has changed its slots: nobody can work with it here. */
  isCovered: boolean
}

export interface DayBoard extends Stretch {
  columns: Column[]
  blocks: Block[]
  /** How many of the first columns are nobody's. */
  lanes: number
  /** Appointments that nobody has yet. */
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

/** A board of half hours has no place for quarters. */
function widen({ from, to }: Stretch, { slot }: BookingHours) {
  const isOff = (time: number) => slot === 30 && (time % 60 === 15 || time % 60 === 45)
  const isCovered = isOff(from) || isOff(to)
  return { from: isOff(from) ? from - 15 : from, to: isOff(to) ? to + 15 : to, isCovered }
}

/** The first lane in which it stands alone. */
function findLane(lanes: Stretch[][], stretch: Stretch) {
  const free = lanes.findIndex(lane => !lane.some(each => meets(each, stretch)))
  const place = free < 0 ? lanes.push([]) - 1 : free
  lanes[place]!.push(stretch)
  return place
}

/** Those of one of the staff: where several meet, they share her column. */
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

function columnOf(staff: StaffUser, isOwn: boolean, attendance: readonly StaffAttendance[], { day, hours }: Needs): Column {
  const hers = attendance.find(({ userId }) => userId === staff.id)
  const plan = hers && planOf(hers)
  const { start, end } = plan && plan.type !== 'VOCATION' && !hours.outOfShift ? shiftSpan(plan, hours, day) : {}
  return {
    staff,
    isOwn,
    plan,
    shift: start !== undefined && end !== undefined ? { from: inDay(start, day), to: inDay(end, day) } : undefined,
    hasCome: !!hers?.attendanceRecords?.length,
  }
}

/**
 * A shop's day: who is busy when. Places are reckoned in minutes, and the day is as long as its bookings need, so that
 * none is missing, whatever the opening hours were when it was made.
 */
export function buildDay(needs: Needs): DayBoard {
  const { day, hours, staff, book } = needs
  const entries = book.bookings.filter(({ status }) => status !== 'CANCEL')
  const place = (entry: Booking) => widen({ from: inDay(entry.startTime, day), to: inDay(entry.endTime, day) }, hours)
  const isAppointment = ({ isOccupy }: Booking) => isOccupy === 'N'

  const stretches = entries.filter(isAppointment).map(place)
  const from = Math.min(hours.opens, ...stretches.map(each => Math.floor(each.from / 60) * 60))
  const to = Math.max(hours.closes, ...stretches.map(each => Math.ceil(each.to / 60) * 60))

  const open = entries.filter(({ userId }) => !userId).sort((one, other) => one.createTs - other.createTs)
  const lanes: Stretch[][] = []
  const unassigned = open.map((entry): Block => {
    const stretch = place(entry)
    return { entry, ...stretch, column: findLane(lanes, stretch), lane: 0, lanes: 1, isOthers: !staff.mayTakeOpen }
  })
  // One lane stays empty, to book in.
  const free = lanes.length + 1

  const columns = staff.shown.map(each => columnOf(each, staff.isOwn(each.id), book.attendance, needs))
  const assigned = entries.flatMap((entry): Block[] => {
    const index = columns.findIndex(column => column.staff!.id === entry.userId)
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
    columns: [...Array.from({ length: free }, (): Column => ({ isOwn: true, hasCome: false })), ...columns],
    blocks: [...unassigned, ...assigned].filter(block => block.to > block.from && meets(block, { from, to })),
    lanes: free,
    unassigned: unassigned.length,
    isClosed: isHoliday(book.holidays, day),
  }
}

/** How many there are in each state; time that somebody is merely busy isn't waited for. */
export function countStates(bookings: readonly Booking[]) {
  const count = (wanted: Booking['status']) =>
    bookings.filter(({ status, isOccupy }) => status === wanted && (wanted !== 'NORMAL' || isOccupy === 'N')).length
  return (['NORMAL', 'CONSULT', 'BILL', 'SETTLED', 'EXPIRED'] as const).map(status => ({ status, count: count(status) }))
}

export const blockOf = (board: DayBoard | undefined, id: Id | undefined) => board?.blocks.find(({ entry }) => entry.id === id)
