import { getBooking, updateBooking } from '@/core/calls/bookings'
import type { Booking } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id, Reply } from '@/core/wire'
import { lockReasons } from './refusals'

/** Loads the latest version of a booking. Its `userName` is the employee's current name, if the server sends it. */
export async function loadLatestBooking(id: Id): Promise<Booking | undefined> {
  const [booking] = contentOf(await getBooking({ id })) ?? []
  return booking && { ...booking, userName: booking.initUserName ?? booking.userName }
}

/**
 * Changes some fields of a booking. Rejects with a message for the user if a colleague has cancelled, billed or settled the booking since
 * `known` was loaded.
 */
export async function updateLatestBooking(known: Booking, changes: Partial<Booking>): Promise<Reply> {
  // The server expects complete records, so the other fields need their latest values.
  const latest = (await loadLatestBooking(known.id)) ?? known
  // If the response to an earlier attempt to cancel got lost, the booking is already cancelled.
  if (latest.status === 'CANCEL' && changes.status === 'CANCEL') return { code: 'SUCCESS', content: null }
  const reason = latest.status !== known.status && lockReasons[latest.status]
  if (reason) throw { message: reason }
  return updateBooking({ ...latest, ...changes })
}
