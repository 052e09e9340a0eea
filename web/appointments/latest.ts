import { getBooking, updateBooking } from '@/core/calls/bookings'
import type { Booking } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id, Reply } from '@/core/wire'
import { lockReasons } from './refusals'

/** Loads the current version of a booking. */
export async function readLatest(id: Id): Promise<Booking | undefined> {
  const [booking] = contentOf(await getBooking({ id })) ?? []
  return booking && { ...booking, userName: booking.initUserName ?? booking.userName }
}

/** Changes some fields of a booking. The server expects whole records, so the current one is loaded first. */
export async function changeLatest(known: Booking, changes: Partial<Booking>): Promise<Reply> {
  const latest = (await readLatest(known.id)) ?? known
  // Already cancelled, for example because only the response was lost.
  if (latest.status === 'CANCEL' && changes.status === 'CANCEL') return { code: 'SUCCESS', content: null }
  const reason = latest.status !== known.status && lockReasons[latest.status]
  if (reason) throw { message: reason }
  return updateBooking({ ...latest, ...changes })
}
