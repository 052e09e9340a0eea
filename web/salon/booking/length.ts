import type { ModelData } from '@/core/metadata/models'
import type { EpochMs, Id } from '@/core/wire'
import type { BookingHours } from './hours'
import { minute, type Span } from './span'

const quarter = 15 * minute
/** Default length of a service, in slots of 15 minutes. */
const usual = 2

/** Returns the length of several services in milliseconds. Each takes whole slots. */
export function lengthOf(items: readonly { id: Id }[], known: ModelData<'reservationProperty'>, { slot }: BookingHours): number {
  const isCoarse = slot === 30
  const quarters = items.map(({ id }) => known.find(({ propertyId }) => propertyId === id)?.newDuration || usual)
  return quarters.reduce((sum, each) => sum + (isCoarse ? Math.ceil(each / 2) * 2 : each), 0) * quarter
}

/** Returns the end of a booking: as the user set it, later if the services take longer, but not after closing time. */
export function fitEnd(set: Span, length: number, closes: EpochMs): { end: EpochMs; change?: 'grown' | 'too long' } {
  if (length > closes - set.start) return { end: closes, change: 'too long' }
  if (length > set.end - set.start) return { end: set.start + length, change: 'grown' }
  return { end: set.end }
}
