import type { ModelData } from '@/core/metadata/models'
import type { EpochMs, Id } from '@/core/wire'
import type { BookingHours } from '@/salon/booking/hours'
import { minute, type Span } from '@/salon/booking/span'

/** Length of a new booking until its services are chosen: one slot, in minutes. */
export const defaultLength = ({ slot }: BookingHours) => slot

const quarter = 15 * minute
/** Length of a service whose length the configuration doesn't contain, in quarters of an hour. */
const unknownLength = 2

/** Returns the total length of services in milliseconds. Each service is rounded up to whole slots. */
export function getTotalLength(items: readonly { id: Id }[], lengths: ModelData<'reservationProperty'>, { slot }: BookingHours): number {
  const isCoarse = slot === 30
  const quarters = items.map(({ id }) => lengths.find(({ propertyId }) => propertyId === id)?.newDuration || unknownLength)
  return quarters.reduce((sum, each) => sum + (isCoarse ? Math.ceil(each / 2) * 2 : each), 0) * quarter
}

/**
 * Returns the end of a booking whose services take `length` milliseconds: the chosen end or, if they need more time, a later one, but at
 * most closing time.
 */
export function fitEnd(chosen: Span, length: number, closes: EpochMs): { end: EpochMs; change?: 'grown' | 'too long' } {
  if (length > closes - chosen.start) return { end: closes, change: 'too long' }
  if (length > chosen.end - chosen.start) return { end: chosen.start + length, change: 'grown' }
  return { end: chosen.end }
}
