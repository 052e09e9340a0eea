import type { Booking, RoomState } from '@/core/records/booking'
import type { Room } from '@/core/records/shop'
import type { Id } from '@/core/wire'
import { minute, overlap, type Span } from '@/salon/booking/span'

export type Bed = { [Name in 'roomId' | 'roomNo' | 'roomName' | 'bedId' | 'bedNo' | 'bedName']: NonNullable<Booking[Name]> }

const noBed = { roomId: null, roomNo: null, roomName: null, bedId: null, bedNo: null, bedName: null }

export function bedOf({ roomId, roomNo, roomName, bedId, bedNo, bedName }: Partial<Booking>): Bed | undefined {
  if (roomNo && bedNo) return { roomId: roomId!, roomNo, roomName: roomName!, bedId: bedId!, bedNo, bedName: bedName! }
}
export const bedFields = (bed: Bed | null | undefined) => bed ?? noBed
export const bedText = ({ roomName, bedName }: Bed) => [roomName, bedName].filter(Boolean).join('/')

/** Returns the time in which a bed is occupied according to the cashier system, or `undefined` if the bed is free. */
function occupiedSpan({ status, startTime = 0, checkinTime = 0, settledTime = 0, useMinute = 0 }: RoomState): Span | undefined {
  if (status === 'TAKE_UP') return { start: startTime, end: startTime + useMinute * minute }
  if (status === 'BILL') return { start: checkinTime, end: checkinTime + useMinute * minute }
  if (status === 'SETTLED') return { start: checkinTime, end: settledTime }
}

/**
 * Returns the rooms of a shop that have free beds during `span`, with only these beds. Beds that the given customer occupies count as free.
 */
export function freeRooms(rooms: readonly Room[], shopId: Id, states: readonly RoomState[], span: Span, customerId?: Id | null) {
  const taken = states
    .filter(state => !customerId || state.customerId !== customerId)
    .filter(state => {
      const known = occupiedSpan(state)
      return known && overlap(known, span)
    })
    .map(({ bedNo }) => bedNo)
  return rooms
    .filter(room => room.shopId === shopId)
    .map(room => ({ ...room, beds: room.beds.filter(({ no }) => !taken.includes(no)) }))
    .filter(({ beds }) => beds.length > 0)
}
