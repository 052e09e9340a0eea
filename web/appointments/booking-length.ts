import type { ModelData } from '@/core/metadata/models'
import type { EpochMs, Id } from '@/core/wire'
import type { BookingHours } from '@/salon/booking/hours'
import { minute, type Span } from '@/salon/booking/span'

const quarter = 15 * minute
/** Default length of a service, in quarters of an hour. */
const defaultQuarters = 2

/**
 * Returns the total length of services in milliseconds. Each service is rounded up to whole slots, and takes half an hour if its length
 * isn't known.
 */
export function getTotalLength(items: readonly { id: Id }[], known: ModelData<'reservationProperty'>, { slot }: BookingHours): number {
  const isCoarse = slot === 30
  const quarters = items.map(({ id }) => known.find(({ propertyId }) => propertyId === id)?.newDuration || defaultQuarters)
  return quarters.reduce((sum, each) => sum + (isCoarse ? Math.ceil(each / 2) * 2 : each), 0) * quarter
}

/**
 * Returns the end of a booking: `set.end`, or a later one if its services take longer ("grown"), but closing time at the latest ("too
 * long").
 */
export function fitEnd(set: Span, length: number, closes: EpochMs): { end: EpochMs; change?: 'grown' | 'too long' } {
  if (length > closes - set.start) return { end: closes, change: 'too long' }
  if (length > set.end - set.start) return { end: set.start + length, change: 'grown' }
  return { end: set.end }
}
