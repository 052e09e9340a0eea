import type { EpochMs, Id, YesNo } from '../wire'

/** A shift that somebody is to work on a day, or a day off ("VOCATION"). */
export interface ShiftSchedule {
  id: Id
  type: 'NORMAL' | 'VOCATION'
  /** Its day. */
  shiftDate: EpochMs
  shiftId?: Id
  /** Its times may be texts or moments of any day. */
  shift?: { name?: string; shortName?: string; checkInTime?: EpochMs | string; checkOutTime?: EpochMs | string } | null
}

/** When she came and went on a day. */
export interface AttendanceRecord {
  id?: Id
  checkDate?: EpochMs
  checkInTime?: EpochMs
  checkOutTime?: EpochMs
}

/** One of the staff in a stretch of days. */
export interface StaffAttendance {
  userId?: Id
  /** "N" when nobody can book her. */
  isReservation?: YesNo
  shiftSchedules?: ShiftSchedule[] | null
  attendanceRecords?: AttendanceRecord[] | null
}

/** A day on which all of a shop is closed. */
export interface ShopHoliday {
  id?: Id
  checkDate: EpochMs
}

/** Gives some of the staff a shift, or a day off. */
export interface ShiftAssignment {
  userScheduleList: { shopId: Id; userId: Id; userName: string; shiftDate: EpochMs }[]
  type: ShiftSchedule['type']
  shiftId?: Id
}
