import type { EpochMs } from '../wire'

/** A day at work, with each time she came and went. */
export interface AttendanceDay {
  attendanceRecords?: { checkInTime?: EpochMs; checkOutTime?: EpochMs }[]
}
