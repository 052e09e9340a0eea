import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, YesNo } from '../wire'

/** A time of day: "10:00", or that time on any date. */
export type ShiftTime = string | EpochMs

/** What a schedule or record keeps of its shift. */
export interface ShiftCopy {
  id?: Id
  name?: string
  /** One or two characters. */
  shortName?: string
  checkInTime?: ShiftTime
  checkOutTime?: ShiftTime
}
const shiftCopy = shape<ShiftCopy>({}, { id: number, name: text, shortName: text, checkInTime: asSent, checkOutTime: asSent })

/** An employee's shift on a day, or a day off ("VOCATION"). */
export interface ShiftSchedule {
  id: Id
  type: 'NORMAL' | 'VOCATION'
  shiftDate: EpochMs
  shiftId?: Id
  shift?: ShiftCopy | null
}
const shiftSchedule = shape<ShiftSchedule>({ id: number, type: text, shiftDate: time }, { shiftId: number, shift: shiftCopy })

/** When an employee checked in and out on a day. */
export interface AttendanceRecord {
  id?: Id
  /** The day of the shift: a check-out after midnight belongs to the day before. */
  checkDate?: EpochMs
  checkInTime?: EpochMs | null
  checkOutTime?: EpochMs | null
  /** "EXCEPTION" if a check-in or check-out is missing. */
  status?: 'NORMAL' | 'EXCEPTION'
  /** "REMARK" is a remark for a day without check-in. */
  checkStatus?: 'NORMAL' | 'LATE' | 'EARLY' | 'LATE_EARLY' | 'REMARK' | 'NOWORK'
  remark?: string
  shiftId?: Id
  /** The shift with which the times were compared. */
  shift?: ShiftCopy | null
}
const attendanceRecord = shape<AttendanceRecord>({}, {
  id: number, checkDate: time, checkInTime: time, checkOutTime: time, status: text, checkStatus: text, remark: text, shiftId: number,
  shift: shiftCopy,
})

/** The shifts and attendance of an employee in a period. */
export interface StaffAttendance {
  id?: Id
  userId?: Id
  userName?: string
  avatar?: string
  gender?: 'F' | 'M'
  /** "N" if customers can't book the employee. */
  isReservation?: YesNo
  /** The phone, and the identity in WeChat, that the employee checks in with. */
  appCheckSn?: string
  userMpOpenId?: string
  shiftSchedules?: ShiftSchedule[] | null
  attendanceRecords?: AttendanceRecord[] | null
}
export const staffAttendance = shape<StaffAttendance>({}, {
  id: number, userId: number, userName: text, avatar: text, gender: text, isReservation: text, appCheckSn: text, userMpOpenId: text,
  shiftSchedules: list(shiftSchedule), attendanceRecords: list(attendanceRecord),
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
  userScheduleList: {
    shopId: Id
    userId: Id
    userName: string
    shiftDate: EpochMs
    /** The schedule that is replaced. */
    attId?: Id
  }[]
  type: ShiftSchedule['type']
  shiftId?: Id
  shift?: ShiftCopy
}

/** When employees can check in and out. The times are "HH:mm", and the lengths are in minutes: the end may be on the next day. */
export interface CheckWindows {
  checkInTimeStart?: string
  checkInTimeLen?: number
  checkOutTimeStart?: string
  checkOutTimeLen?: number
}

/** A shift that a shop's employees can be assigned to. */
export interface ShiftConfig extends CheckWindows {
  id: Id
  name: string
  shopId: Id
  /** Set by the server. */
  shortName?: string
  /** "DELETED" for those that are no longer used. */
  status?: string
  checkInTime?: ShiftTime
  checkOutTime?: ShiftTime
  /** The same two times as "HH:mm". */
  checkInTimeValue: string
  checkOutTimeValue: string
}
export const shiftConfig = shape<ShiftConfig>({ id: number, name: text, shopId: number, checkInTimeValue: text, checkOutTimeValue: text }, {
  shortName: text, status: text, checkInTime: asSent, checkOutTime: asSent,
  checkInTimeStart: text, checkInTimeLen: number, checkOutTimeStart: text, checkOutTimeLen: number,
})

/** A shift as it is saved; a new one has no id. */
export interface SavedShift extends CheckWindows {
  id?: Id
  name: string
  shopId: Id
  checkInTime: string
  checkOutTime: string
}

/** The content of the code that employees scan at a shop's entrance. */
export interface EntranceCode {
  shopId: string
  checkTime: string
}

/** A check-in or check-out: the server decides which, and sets the time. */
export interface CheckIn extends EntranceCode {
  /** The phone's push token; inside WeCom the user's identity in WeChat instead. */
  appCheckSn?: string
  mpOpenid?: string
  unionid?: string
  isRange: 'Y'
  /** The shift that the user chose because none was scheduled. */
  shiftSchedule?: { shiftId: Id; shift: ShiftCopy & { shiftId: Id } }
}
