import type { ShiftTime } from '@/core/records/attendance'
import type { EpochMs } from '@/core/wire'
import type { Day } from '@/kit/date-picker/calendar'

/**
 * Days and times of a salon, wherever the phone is: with the phone's own time zone, an employee abroad would see records on another
 * day. All salons are in China, which has one time zone without daylight saving time.
 */
const hoursAhead = 8

const isoText = (time: EpochMs) => new Date(time + hoursAhead * 3_600_000).toISOString()

/** "2026/12/24" */
export const salonDay = (time: EpochMs): Day => isoText(time).slice(0, 10).replaceAll('-', '/')

/** "09:05" */
export const salonClock = (time: EpochMs) => isoText(time).slice(11, 16)

/** Midnight at the start of a day. */
export const startOfSalonDay = (day: Day): EpochMs =>
  Date.parse(`${day.replaceAll('/', '-')}T00:00:00+${String(hoursAhead).padStart(2, '0')}:00`)

/** "10:00" for a time of day that may be sent as that time on any date; "--" if it is missing. */
export const shiftClock = (time?: ShiftTime) => (typeof time === 'number' ? salonClock(time) : time || '--')
