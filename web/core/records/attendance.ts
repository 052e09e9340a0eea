import { asSent, code, id, list, needed, nullable, number, optional, shape, text, time, yesNo, type RecordOf } from '../request/shape'
import { oneOf } from '../request/body'
import type { EpochMs } from '../wire'

/** A time of day, either as text ("10:00") or as that time on any date. */
export type ShiftTime = string | EpochMs

/** The shift's data at the time when a schedule or record was saved. */
export interface ShiftCopy extends RecordOf<typeof shiftCopy> {}
export const shiftCopy = shape({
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
  shift: nullable<ShiftCopy>(shiftCopy),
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
  shift: nullable<ShiftCopy>(shiftCopy),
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
  shiftSchedules: nullable(list<ShiftSchedule>(shiftSchedule)),
  attendanceRecords: nullable(list<AttendanceRecord>(attendanceRecord)),
})

export interface ShopHoliday extends RecordOf<typeof shopHoliday> {}
export const shopHoliday = shape({ id: optional(id), shopId: optional(id), checkDate: needed(time) })

const scheduledDay = shape({
  shopId: id,
  userId: id,
  userName: text,
  shiftDate: needed(time),
  /** Id of the employee's existing schedule for the day, which is replaced by the new schedule. */
  attId: optional(id),
})

export interface ShiftAssignment extends RecordOf<typeof shiftAssignment> {}
export const shiftAssignment = shape({
  userScheduleList: list(scheduledDay),
  type: oneOf('NORMAL', 'VOCATION'),
  shiftId: optional(id),
  shift: optional<ShiftCopy>(shiftCopy),
})

export const schedulesToDelete = shape({ ids: list(id) })
export const holidayCreations = list(shape({ shopId: id, checkDate: needed(time) }))

/** The periods in which employees can check in and out. Each has a start ("HH:mm") and a length in minutes. */
export interface CheckWindows extends RecordOf<typeof checkWindows> {}
const checkWindows = shape({
  checkInTimeStart: optional(text),
  checkInTimeLen: optional(number),
  checkOutTimeStart: optional(text),
  checkOutTimeLen: optional(number),
})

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

/** Maximum number of characters of a shift's name. The server refuses longer ones. */
export const longestShiftName = 13

export interface SavedShift extends RecordOf<typeof savedShift> {}
export const savedShift = shape({
  ...checkWindows.fields,
  id: optional(id),
  name: text,
  shopId: id,
  checkInTime: text,
  checkOutTime: text,
})

export const savedShifts = list<SavedShift>(savedShift)

/** The values in the QR code at a shop's entrance, which employees scan to check in. */
export interface EntranceCode extends RecordOf<typeof entranceCode> {}
const entranceCode = shape({ shopId: text, checkTime: text })

/** Data of a check-in or check-out. The server decides which of the two it is. */
export interface CheckIn extends RecordOf<typeof checkIn> {}
export const checkIn = shape({
  ...entranceCode.fields,
  /** Push token of the phone. Inside WeCom, `mpOpenid` and `unionid` identify the user instead. */
  appCheckSn: optional(text),
  mpOpenid: optional(text),
  unionid: optional(text),
  /** Always "Y": neither the app nor the demo server checks how far away the employee is. */
  isRange: oneOf('Y'),
  /** The shift that the user has chosen, because none was scheduled for today. */
  shiftSchedule: optional(shape({ shiftId: id, shift: shape({ ...shiftCopy.fields, shiftId: id }) })),
})

/** Maximum number of characters of an employee's remark on a day. The server refuses longer ones. */
export const longestDayRemark = 150

export interface AttendanceChange extends RecordOf<typeof attendanceChange> {}
export const attendanceChange = shape({
  shiftId: optional(id),
  checkInTime: nullable(time),
  checkOutTime: nullable(time),
  remark: optional(text),
  shift: optional<ShiftCopy>(shiftCopy),
})

/** A remark for a day without an attendance record. */
export interface AttendanceRemark extends RecordOf<typeof attendanceRemark> {}
export const attendanceRemark = shape({ remark: text, checkDate: needed(time) })
