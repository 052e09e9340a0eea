import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import type { EpochMs, Id } from '../wire'

/** A time of day, either as text ("10:00") or as that time on any date. */
export type ShiftTime = string | EpochMs

/** The shift's data at the time when a schedule or record was saved. */
export interface ShiftCopy extends RecordOf<typeof shiftCopy> {}
const shiftCopy = shape({
  id: optional(id),
  name: optional(text),
  shortName: optional(text),
  checkInTime: optional(asSent<ShiftTime>),
  checkOutTime: optional(asSent<ShiftTime>),
})

export interface ShiftSchedule extends RecordOf<typeof shiftSchedule> {}
const shiftSchedule = shape({
  id,
  type: code<'NORMAL' | 'VOCATION'>,
  shiftDate: needed(time),
  shiftId: optional(id),
  shift: nullable(shiftCopy),
})

export interface AttendanceRecord extends RecordOf<typeof attendanceRecord> {}
const attendanceRecord = shape({
  id: optional(id),
  /** The day on which the shift began. A check-out after midnight belongs to the previous day. */
  checkDate: optional(time),
  checkInTime: nullable(time),
  checkOutTime: nullable(time),
  /** "EXCEPTION" if the check-in or the check-out is missing. */
  status: optional(code<'NORMAL' | 'EXCEPTION'>),
  /** "REMARK" if the employee added a remark to a day without a check-in. */
  checkStatus: optional(code<'NORMAL' | 'LATE' | 'EARLY' | 'LATE_EARLY' | 'REMARK' | 'NOWORK'>),
  remark: optional(text),
  shiftId: optional(id),
  shift: nullable(shiftCopy),
})

export interface StaffAttendance extends RecordOf<typeof staffAttendance> {}
export const staffAttendance = shape({
  id: optional(id),
  userId: optional(id),
  userName: optional(text),
  avatar: optional(text),
  gender: optional(code<'F' | 'M'>),
  /** "N" if customers can't book this employee. */
  isReservation: optional(yesNo),
  /** Push token of the phone that the employee checks in with. `userMpOpenId` is the employee's WeChat id. */
  appCheckSn: optional(text),
  userMpOpenId: optional(text),
  shiftSchedules: nullable(list(shiftSchedule)),
  attendanceRecords: nullable(list(attendanceRecord)),
})

export interface ShopHoliday extends RecordOf<typeof shopHoliday> {}
export const shopHoliday = shape({ id: optional(id), shopId: optional(id), checkDate: needed(time) })

export interface ShiftAssignment {
  userScheduleList: {
    shopId: Id
    userId: Id
    userName: string
    shiftDate: EpochMs
    /** Id of the existing schedule, which is replaced. */
    attId?: Id
  }[]
  type: ShiftSchedule['type']
  shiftId?: Id
  shift?: ShiftCopy
}

/** The periods in which employees can check in and out. Each has a start ("HH:mm") and a length in minutes. */
export interface CheckWindows {
  checkInTimeStart?: string
  checkInTimeLen?: number
  checkOutTimeStart?: string
  checkOutTimeLen?: number
}

export interface ShiftConfig extends RecordOf<typeof shiftConfig> {}
export const shiftConfig = shape({
  id,
  name: text,
  shopId: id,
  shortName: optional(text),
  status: optional(text),
  checkInTime: optional(asSent<ShiftTime>),
  checkOutTime: optional(asSent<ShiftTime>),
  checkInTimeValue: text,
  checkOutTimeValue: text,
  checkInTimeStart: optional(text),
  checkInTimeLen: optional(number),
  checkOutTimeStart: optional(text),
  checkOutTimeLen: optional(number),
})

export interface SavedShift extends CheckWindows {
  id?: Id
  name: string
  shopId: Id
  checkInTime: string
  checkOutTime: string
}

/** The values in the QR code at a shop's entrance, which employees scan to check in. */
export interface EntranceCode {
  shopId: string
  checkTime: string
}

/** Data of a check-in or check-out. The server decides which of the two it is. */
export interface CheckIn extends EntranceCode {
  /** Push token of the phone. Inside WeCom, `mpOpenid` and `unionid` identify the user instead. */
  appCheckSn?: string
  mpOpenid?: string
  unionid?: string
  isRange: 'Y'
  /** The shift that the user has chosen, because none was scheduled for today. */
  shiftSchedule?: { shiftId: Id; shift: ShiftCopy & { shiftId: Id } }
}
