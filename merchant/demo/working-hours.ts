import type { EpochMs } from '@/core/wire'
import { hour, midnight } from '../salon/time'

const opening = 10 * hour
const openHours = 10 * hour

/**
 * Returns the time that is this number of working hours before `time`. With 0 hours, returns `time` itself or, if the shops are closed
 * then, the last time at which they were open.
 */
export function subtractWorkingHours(time: EpochMs, hours = 0): EpochMs {
  const today = midnight(time)
  const worked = Math.min(Math.max(time - today - opening, 0), openHours)
  const left = hours * hour - worked
  if (worked && left <= 0) return today + opening - left
  const days = Math.floor(left / openHours) + 1
  return midnight(time, -days) + opening + days * openHours - left
}
