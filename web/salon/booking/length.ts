import type { ModelData } from '@/core/metadata/models'
import type { EpochMs, Id } from '@/core/wire'
import type { BookingHours } from './hours'
import { minute, type Span } from './span'

const quarter = 15 * minute
/** Services that nobody has measured take half an hour. */
const usual = 2

/** How long services take together; each fills whole slots of the board. */
export function lengthOf(items: readonly { id: Id }[], known: ModelData<'reservationProperty'>, { slot }: BookingHours): number {
  const isCoarse = slot === 30
  const quarters = items.map(({ id }) => known.find(({ propertyId }) => propertyId === id)?.newDuration || usual)
  return quarters.reduce((sum, each) => sum + (isCoarse ? Math.ceil(each / 2) * 2 : each), 0) * quarter
}

/** Where a booking ends: as it was set, later when its services take longer, at closing time when the day is too short. */
export function fitEnd(set: Span, length: number, closes: EpochMs): { end: EpochMs; change?: 'grown' | 'too long' } {
  if (length > closes - set.start) return { end: closes, change: 'too long' }
  if (length > set.end - set.start) return { end: set.start + length, change: 'grown' }
  return { end: set.end }
}
