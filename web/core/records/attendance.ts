import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** An employee's shift on a day, or a day off ("VOCATION"). */
export interface ShiftSchedule {
  id: Id
  type: 'NORMAL' | 'VOCATION'
  shiftDate: EpochMs
  shiftId?: Id
  /** Its times are texts, or times on any date. */
  shift?: { id?: Id; name?: string; shortName?: string; checkInTime?: EpochMs | string; checkOutTime?: EpochMs | string } | null
}
const shiftSchedule = shape<ShiftSchedule>({ id: number, type: text, shiftDate: time }, {
  shiftId: number, shift: shape({}, { id: number, name: text, shortName: text, checkInTime: asSent, checkOutTime: asSent }),
})

/** When an employee arrived and left on a day. */
export interface AttendanceRecord {
  id?: Id
  checkDate?: EpochMs
  checkInTime?: EpochMs
  checkOutTime?: EpochMs
}
const attendanceRecord = shape<AttendanceRecord>({}, { id: number, checkDate: time, checkInTime: time, checkOutTime: time })

/** The shifts and attendance of an employee in a period. */
export interface StaffAttendance {
  id?: Id
  userId?: Id
  /** "N" if customers can't book the employee. */
  isReservation?: YesNo
  shiftSchedules?: ShiftSchedule[] | null
  attendanceRecords?: AttendanceRecord[] | null
}
export const staffAttendance = shape<StaffAttendance>({}, {
  id: number, userId: number, isReservation: text, shiftSchedules: list(shiftSchedule), attendanceRecords: list(attendanceRecord),
})

/** A day on which the whole shop is closed. */
export interface ShopHoliday {
  id?: Id
  shopId?: Id
  checkDate: EpochMs
}
export const shopHoliday = shape<ShopHoliday>({ checkDate: time }, { id: number, shopId: number })

/** Assigns a shift or a day off to employees. */
export interface ShiftAssignment {
  userScheduleList: { shopId: Id; userId: Id; userName: string; shiftDate: EpochMs }[]
  type: ShiftSchedule['type']
  shiftId?: Id
}
