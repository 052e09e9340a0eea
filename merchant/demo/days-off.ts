import type { EpochMs, Id } from '@/core/wire'
import { day, midnight } from '../salon/time'

/** Whether an employee has the weekly day off on the day of `time`. The demo data contains no visits and sales on these days. */
export const hasDayOff = (userId: Id, time: EpochMs, now: EpochMs) =>
  (userId + Math.round((midnight(time) - midnight(now)) / day) + 1) % 7 === 0
