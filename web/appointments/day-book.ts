import { computed } from 'vue'
import { getAttendanceRecords, type AttendanceQuery } from '@/core/calls/attendance'
import { getBookings, type BookingQuery } from '@/core/calls/bookings'
import { dayEnd, dayStart, type Time } from '@/core/format/dates'
import { contentOf } from '@/core/request/content-of'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { loadHolidayTimes } from '@/salon/booking/holidays'
import type { DayBook } from './availability'

export type StaffFilter = Pick<BookingQuery, 'userNos' | 'userId'>

interface BookQuery extends StaffFilter {
  shopId: Id
  startTime: EpochMs
  endTime: EpochMs
}

export const queryOfDay = (shopId: Id, day: Time): BookQuery => ({ shopId, startTime: dayStart(day), endTime: dayEnd(day) })

/**
 * Loads the bookings, shifts and holidays of a shop. After a change, only the affected part is reloaded.
 * `staffScope` returns the employees whose shifts are requested.
 */
export function useDayBook(staffScope: () => Pick<AttendanceQuery, 'isAllUsers' | 'isShopAllUsers'>) {
  const bookings = useLatest(
    (query: BookQuery) =>
      getBookings(query)
        .then(contentOf)
        .then(list => list ?? []),
    { of: 'booking', shops: ({ shopId }) => shopId },
  )
  const attendance = useLatest(
    ({ shopId, startTime, endTime }: BookQuery) =>
      getAttendanceRecords({
        startTime,
        endTime,
        shopId,
        calculated: false,
        scheduled: true,
        pageNum: 1,
        pageSize: 0,
        ...staffScope(),
      })
        .then(contentOf)
        .then(list => list ?? []),
    { of: ['attendance', 'shift'], shops: ({ shopId }) => shopId },
  )
  const holidays = useLatest(loadHolidayTimes, { of: 'shift', shops: shopId => shopId })
  const parts = [bookings, attendance, holidays]

  const book = computed((): DayBook | undefined => {
    const [booked, shifts, closed] = [bookings.answer.value, attendance.answer.value, holidays.answer.value]
    return booked && shifts && closed && { bookings: booked, attendance: shifts, holidays: closed }
  })

  /** Loads bookings, attendance and holidays. If a request fails, returns what was loaded earlier for the same query, or `undefined`. */
  async function load(query: BookQuery) {
    await Promise.all([bookings.load(query), attendance.load(query), holidays.loadUnlessRunning(query.shopId)])
    return book.value
  }

  return {
    book,
    load,
    isLoadingBookings: bookings.loading,
    failure: computed(() => parts.map(({ failure }) => failure.value).find(text => text) ?? ''),
    clear: () => parts.forEach(({ clear }) => clear()),
  }
}
