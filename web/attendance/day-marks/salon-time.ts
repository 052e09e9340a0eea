import type { ShiftTime } from '@/core/records/attendance'
import type { EpochMs } from '@/core/wire'
import type { Day } from '@/kit/date-picker/calendar'

/**
 * Time zone of all salons, in hours ahead of UTC. Days and times are always shown in this zone, because employees who are abroad
 * would otherwise see records on another day.
 */
const hoursAhead = 8

const isoText = (time: EpochMs) => new Date(time + hoursAhead * 3_600_000).toISOString()

/** Returns the date in the salon's time zone, such as "2026/12/24". */
export const salonDay = (time: EpochMs): Day => isoText(time).slice(0, 10).replaceAll('-', '/')

/** Returns the time of day in the salon's time zone, such as "09:05". */
export const salonClock = (time: EpochMs) => isoText(time).slice(11, 16)

export const startOfSalonDay = (day: Day): EpochMs =>
  Date.parse(`${day.replaceAll('/', '-')}T00:00:00+${String(hoursAhead).padStart(2, '0')}:00`)

/** Formats the start or end of a shift, such as "10:00". The server sends it as a text, or as a timestamp with any date. */
export const shiftClock = (time?: ShiftTime) => (typeof time === 'number' ? salonClock(time) : time || '--')
