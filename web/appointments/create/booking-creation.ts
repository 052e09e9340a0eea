import { createBooking, updateBooking } from '@/core/calls/bookings'
import type { BookingCreation } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { loadLatestBooking } from '../latest-booking'

/**
 * Returns an object whose function `create` adds a booking and returns the reply, also if the server refuses. If the response is lost,
 * `create` rejects. If the booking was added nevertheless, the next call updates it if the input has changed, instead of adding a second
 * one, and rejects if the server refuses the update. If a colleague has cancelled this booking, or the user can't see it any more, changed
 * input is added as a new booking. If the server doesn't recognise repeated requests (`canAskForReplies`), the next call after a lost
 * response always adds a new booking.
 */
export const bookingCreation = () =>
  createOnce<BookingCreation, Id>({
    create: createBooking,
    async update(id, input) {
      const latest = await loadLatestBooking(id)
      // Without a result, a new booking is created.
      if (!latest || latest.status === 'CANCEL') return undefined
      contentOf(await updateBooking({ ...latest, ...input }))
      return id
    },
  })
