import { formatTime } from '@/core/format/dates'
import type { ShiftTime } from '@/core/records/attendance'

/** Returns a shift's start or end as "10:00". The server sends a text or a timestamp. The date of the timestamp has no meaning. */
export const formatShiftTime = (time?: ShiftTime) => (typeof time === 'number' ? formatTime(time, 'HH:mm') : time || '--')
