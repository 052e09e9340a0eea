import { addReservation, updateReservation } from '@/core/calls/reservations'
import type { Reservation, ReservationCreation } from '@/core/records/reservation'
import { contentOf } from '@/core/request/content-of'
import type { Id, Reply } from '@/core/wire'
import { readDayBook } from '../day-book'

const marks = ['customerId', 'startTime', 'endTime', 'userId', 'bedNo'] as const

/**
 * Makes one booking, however often it is sent. When an answer was lost, the shop's book knows whether the booking was made:
 * then what has been changed since is changed there.
 */
export function bookOnce() {
  /** Sent, and not answered. */
  let unanswered: ReservationCreation | undefined

  const isIt = (each: Reservation) =>
    !!unanswered && each.status === 'NORMAL' && marks.every(name => (each[name] ?? null) === (unanswered![name] ?? null))

  async function book(wanted: ReservationCreation): Promise<Reply<Id>> {
    const made = unanswered && (await readDayBook(unanswered.shopId, unanswered.startTime)).reservations.find(isIt)
    if (made) {
      if (JSON.stringify(wanted) !== JSON.stringify(unanswered)) contentOf(await updateReservation({ ...made, ...wanted }))
      return { code: 'SUCCESS', content: made.id }
    }
    unanswered = wanted
    const reply = await addReservation(wanted)
    if (reply.code) unanswered = undefined
    return reply
  }

  return { book, isMade: (reservations: readonly Reservation[] = []) => reservations.some(isIt) }
}
