import { getReservation, updateReservation } from '@/core/calls/reservations'
import type { Reservation } from '@/core/records/reservation'
import { contentOf } from '@/core/request/content-of'
import type { Id, Reply } from '@/core/wire'
import { lockReasons } from './refusals'

/** A booking as the server has it now. */
export async function readLatest(id: Id): Promise<Reservation | undefined> {
  const [booking] = contentOf(await getReservation({ id })) ?? []
  return booking && { ...booking, userName: booking.initUserName ?? booking.userName }
}

/** Changes these fields alone: the server takes whole records, and a colleague may have changed others meanwhile. */
export async function changeLatest(known: Reservation, changes: Partial<Reservation>): Promise<Reply> {
  const latest = (await readLatest(known.id)) ?? known
  // Cancelled already, perhaps by herself: only the answer was lost.
  if (latest.status === 'CANCEL' && changes.status === 'CANCEL') return { code: 'SUCCESS', content: null }
  const reason = latest.status !== known.status && lockReasons[latest.status]
  if (reason) throw { message: reason }
  return updateReservation({ ...latest, ...changes })
}
