import { createBooking, getBookings, updateBooking } from '@/core/calls/bookings'
import type { Booking, BookingCreation } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { queryOfDay } from '../day-book'
import { loadLatestBooking } from '../latest-booking'

/** Two bookings with the same values in these fields are the same booking, because nobody can have two bookings at the same time. */
const identifyingFields = ['customerId', 'startTime', 'endTime', 'userId', 'bedNo'] as const

/** Returns `create`, which adds a booking. Called again after a lost response, it updates the added booking instead of adding another. */
export const bookingCreation = () =>
  createOnce<BookingCreation, Id>({
    create: createBooking,
    async find(input) {
      const bookings = contentOf(await getBookings(queryOfDay(input.shopId, input.startTime))) ?? []
      const isSame = (each: Booking) =>
        each.status === 'NORMAL' && identifyingFields.every(name => (each[name] ?? null) === (input[name] ?? null))
      return bookings.find(isSame)?.id
    },
    async update(id, input) {
      const latest = await loadLatestBooking(id)
      contentOf(await updateBooking({ ...latest!, ...input }))
      return id
    },
  })
