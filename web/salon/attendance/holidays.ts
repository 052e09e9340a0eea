import { getVocationSchedules } from '@/core/calls/attendance'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Id } from '@/core/wire'

/** Loads the days on which a shop is closed. If that fails, none are known; the server still refuses bookings and shifts on them. */
export const loadHolidays = (shopId: Id): Promise<EpochMs[]> =>
  getVocationSchedules({ shopId }).then(contentOf).then(days => days.map(({ checkDate }) => checkDate), () => [])
