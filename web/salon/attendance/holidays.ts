import { getVocationSchedules } from '@/core/calls/attendance'
import type { ShopHoliday } from '@/core/records/attendance'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Id } from '@/core/wire'

/** Loads the days on which a shop is closed. If that fails, none are known; the server still refuses bookings and shifts on them. */
export const listHolidays = (shopId: Id): Promise<ShopHoliday[]> => getVocationSchedules({ shopId }).then(contentOf).catch(() => [])

/** The same days as times. */
export const loadHolidays = async (shopId: Id): Promise<EpochMs[]> => (await listHolidays(shopId)).map(({ checkDate }) => checkDate)
