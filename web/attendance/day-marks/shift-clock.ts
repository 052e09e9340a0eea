import { formatTime } from '@/core/format/dates'
import type { ShiftTime } from '@/core/records/attendance'

/** Formats the start or end of a shift, such as "10:00". The server sends it as a text, or as a timestamp with any date. */
export const shiftClock = (time?: ShiftTime) => (typeof time === 'number' ? formatTime(time, 'HH:mm') : time || '--')
