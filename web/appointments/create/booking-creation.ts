import { createBooking, updateBooking } from '@/core/calls/bookings'
import type { BookingCreation } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { loadLatestBooking } from '../latest-booking'

/**
 * Returns an object whose function `create` adds a booking and returns the reply, also if the server refuses. If `create` is called again
 * after a lost response, it updates the booking that was already added. If a colleague has cancelled this booking since then, or the user
 * can't see it any more, `create` adds a new one.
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
