import { expect, test, vi } from 'vitest'
import { computed } from 'vue'
import type { Booking } from '@/core/records/booking'
import type { StaffUser } from '@/core/records/staff'
import { readHours } from '@/salon/booking/hours'
import { timeAt } from '@/salon/booking/span'
import { getBoardStaff } from '../board-staff'
import { buildDay } from './day-board'
import { useBoardDragging } from './use-board-dragging'

vi.mock('@/core/services', () => ({ message: { error: vi.fn() } }))

const day = +new Date(2026, 11, 23)
const hours = readHours({ startTime: '10:00', endTime: '21:00' })
const staff = [7, 8].map(id => ({ id, no: `N${id}`, name: String(id), shopId: 1, isReservation: 'Y', status: 'NORMAL' }) as StaffUser)
const everyone = getBoardStaff(
  staff,
  1,
  { id: 1, managerRole: 'SHOP' },
  { canSeeAllStaff: false, canOpenOthers: false, canBookForAll: false },
)
const entry = {
  id: 1,
  userId: 7,
  startTime: timeAt(day, 840),
  endTime: timeAt(day, 900),
  status: 'NORMAL',
  isOccupy: 'N',
  createTs: 1,
} as Booking
const board = buildDay({ day, hours, staff: everyone, book: { bookings: [entry], attendance: [], holidays: [] } })

/**
 * Drags the booking from 14:00 to 15:00 in column 1 ("whole"), or its "start" or "end", at 14:20. `from` and `to` are columns and minutes.
 * Returns the new position, or `undefined` if the booking wasn't moved.
 */
function dragBooking(grip: string, from: [number, number], to: [number, number]) {
  const moved = vi.fn()
  const dragging = useBoardDragging({
    board: computed(() => board),
    hours: () => hours,
    earliest: () => (grip === 'whole' ? 0 : 870),
    locate: ({ x, y }) => ({ column: x, minutes: y }),
    firstShownColumn: () => 1,
    canBook: () => true,
    canMove: () => true,
    drawn: vi.fn(),
    moved,
  })
  const element = {
    closest: (wanted: string) =>
      wanted === '[data-entry]' ? { dataset: { entry: '1' } } : grip === 'whole' ? null : { dataset: { grip } },
  }
  dragging.startDrag({ x: from[0], y: from[1] }, element as unknown as Element)
  dragging.move({ x: to[0], y: to[1] })
  dragging.drop()
  const position = moved.mock.calls[0]?.[1]
  return position && [position.columnId, position.from, position.to]
}

test.each<[string, string, [number, number], [number, number], number[] | undefined]>([
  ['small movements don’t move a booking', 'whole', [1.5, 850], [1.6, 856], undefined],
  ['small movements at its end don’t change the length', 'end', [1.5, 912], [1.5, 914], undefined],
  ['the end of a begun booking can be moved', 'end', [1.5, 912], [1.5, 942], [7, 840, 930]],
  ['the start of a begun booking can’t be moved', 'start', [1.5, 835], [1.5, 850], undefined],
  ['a booking can’t be moved to a hidden column', 'whole', [1.5, 850], [0.4, 910], [7, 900, 960]],
  ['a booking can’t be moved beyond closing time', 'whole', [1.5, 850], [2.5, 1290], [8, 1200, 1260]],
])('%s', (_, grip, from, to, position) => expect(dragBooking(grip, from, to)).toEqual(position))
