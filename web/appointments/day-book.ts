import { getAttendanceRecords, getVocationSchedules } from '@/core/calls/attendance'
import { getBookings, type BookingQuery } from '@/core/calls/bookings'
import { dayEnd, dayStart, type Time } from '@/core/format/dates'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Id } from '@/core/wire'
import type { DayBook } from '@/salon/booking/availability'

/** The days on which a shop is closed. Where they can't be read, the server has the last word. */
export const readHolidays = (shopId: Id): Promise<EpochMs[]> =>
  getVocationSchedules({ shopId }).then(contentOf).then(days => (days ?? []).map(({ checkDate }) => dayStart(checkDate)), () => [])

/** Whose appointments are meant, where not all of a shop's are. */
export type Whose = Pick<BookingQuery, 'userNos' | 'userId'>

export const readDayBook = (shopId: Id, day: Time, whose?: Whose) => readBook(shopId, dayStart(day), dayEnd(day), whose)

/** All that is booked in a shop between two moments, and what its staff have planned. */
export async function readBook(shopId: Id, startTime: EpochMs, endTime: EpochMs, whose: Whose = {}): Promise<DayBook> {
  const [bookings, attendance, holidays] = await Promise.all([
    getBookings({ startTime, endTime, shopId, ...whose }).then(contentOf),
    getAttendanceRecords({
      startTime, endTime, shopId, calculated: false, scheduled: true, pageNum: 1, pageSize: 0, isAllUsers: 'Y',
    }).then(contentOf),
    readHolidays(shopId),
  ])
  return { bookings: bookings ?? [], attendance: attendance ?? [], holidays }
}
