import { getVocationSchedules } from '@/core/calls/attendance'
import type { ShopHoliday } from '@/core/records/attendance'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Id } from '@/core/wire'
import { dayOf } from '@/kit/date-picker/calendar'

/**
 * Loads the days on which a whole shop is closed. Returns an empty list if the request fails, because the server refuses bookings on these
 * days anyway.
 */
export const listHolidays = (shopId: Id): Promise<ShopHoliday[]> =>
  getVocationSchedules({ shopId })
    .then(contentOf)
    .catch(() => [])

export const loadHolidayTimes = async (shopId: Id): Promise<EpochMs[]> => (await listHolidays(shopId)).map(({ checkDate }) => checkDate)

export const holidayNotes = (holidays: readonly EpochMs[]) => Object.fromEntries(holidays.map(time => [dayOf(time), '公休']))
