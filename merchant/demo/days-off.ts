import type { EpochMs, Id } from '@/core/wire'
import { day, midnight } from '../salon/time'

/**
 * Whether the day of `time` is the employee's weekly day off. The demo data contains no visits and sales by the employee on these days.
 */
export const hasDayOff = (userId: Id, time: EpochMs, now: EpochMs) =>
  (userId + Math.round((midnight(time) - midnight(now)) / day) + 1) % 7 === 0
