import { getBooking, updateBooking } from '@/core/calls/bookings'
import type { Booking } from '@/core/records/booking'
import { contentOf } from '@/core/request/content-of'
import type { Id, Reply } from '@/core/wire'
import { lockReasons } from './refusals'

/** A booking as the server has it now. */
export async function readLatest(id: Id): Promise<Booking | undefined> {
  const [booking] = contentOf(await getBooking({ id })) ?? []
  return booking && { ...booking, userName: booking.initUserName ?? booking.userName }
}

/** Changes these fields alone: the server takes whole records, and a colleague may have changed others meanwhile. */
export async function changeLatest(known: Booking, changes: Partial<Booking>): Promise<Reply> {
  const latest = (await readLatest(known.id)) ?? known
  // Cancelled already, perhaps by herself: only the answer was lost.
  if (latest.status === 'CANCEL' && changes.status === 'CANCEL') return { code: 'SUCCESS', content: null }
  const reason = latest.status !== known.status && lockReasons[latest.status]
  if (reason) throw { message: reason }
  return updateBooking({ ...latest, ...changes })
}
