import { createBooking, getBookings, updateBooking } from '@/core/calls/bookings'
import type { Booking, BookingCreation } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { queryOfDay } from '../day-book'
import { readLatest } from '../latest'

/** Two bookings with the same values are the same one: a customer, an employee or a bed has only one at a time. */
const identity = ['customerId', 'startTime', 'endTime', 'userId', 'bedNo'] as const

/** Creates a booking once, even if responses are lost. */
export const bookingCreation = () => createOnce<BookingCreation, Id>({
  create: createBooking,
  async find(input) {
    const bookings = contentOf(await getBookings(queryOfDay(input.shopId, input.startTime))) ?? []
    const isSame = (each: Booking) => each.status === 'NORMAL' && identity.every(name => (each[name] ?? null) === (input[name] ?? null))
    return bookings.find(isSame)?.id
  },
  async update(id, input) {
    const latest = await readLatest(id)
    contentOf(await updateBooking({ ...latest!, ...input }))
    return id
  },
})
