import { asSent, list, number, shape, text, time } from '../request/shape'
import type { EpochMs, Id, ImagePath, YesNo } from '../wire'

/** A time of day, either as text ("10:00") or as that time on any date. */
export type ShiftTime = string | EpochMs

/** The shift's data at the time when a schedule or record was saved. */
export interface ShiftCopy {
  id?: Id
  name?: string
  shortName?: string
  checkInTime?: ShiftTime
  checkOutTime?: ShiftTime
}
const shiftCopy = shape<ShiftCopy>({}, { id: number, name: text, shortName: text, checkInTime: asSent, checkOutTime: asSent })

export interface ShiftSchedule {
  id: Id
  type: 'NORMAL' | 'VOCATION'
  shiftDate: EpochMs
  shiftId?: Id
  shift?: ShiftCopy | null
}
const shiftSchedule = shape<ShiftSchedule>({ id: number, type: text, shiftDate: time }, { shiftId: number, shift: shiftCopy })

export interface AttendanceRecord {
  id?: Id
  /** The day on which the shift began. A check-out after midnight belongs to the previous day. */
  checkDate?: EpochMs
  checkInTime?: EpochMs | null
  checkOutTime?: EpochMs | null
  /** "EXCEPTION" if the check-in or the check-out is missing. */
  status?: 'NORMAL' | 'EXCEPTION'
  /** "REMARK" if the employee added a remark to a day without a check-in. */
  checkStatus?: 'NORMAL' | 'LATE' | 'EARLY' | 'LATE_EARLY' | 'REMARK' | 'NOWORK'
  remark?: string
  shiftId?: Id
  shift?: ShiftCopy | null
}
const attendanceRecord = shape<AttendanceRecord>({}, {
  id: number, checkDate: time, checkInTime: time, checkOutTime: time, status: text, checkStatus: text, remark: text, shiftId: number,
  shift: shiftCopy,
})

export interface StaffAttendance {
  id?: Id
  userId?: Id
  userName?: string
  avatar?: ImagePath
  gender?: 'F' | 'M'
  /** "N" if customers can't book this employee. */
  isReservation?: YesNo
  /** Push token of the phone that the employee checks in with. `userMpOpenId` is the employee's WeChat id. */
  appCheckSn?: string
  userMpOpenId?: string
  shiftSchedules?: ShiftSchedule[] | null
  attendanceRecords?: AttendanceRecord[] | null
}
export const staffAttendance = shape<StaffAttendance>({}, {
  id: number, userId: number, userName: text, avatar: text, gender: text, isReservation: text, appCheckSn: text, userMpOpenId: text,
  shiftSchedules: list(shiftSchedule), attendanceRecords: list(attendanceRecord),
})

export interface ShopHoliday {
  id?: Id
  shopId?: Id
  checkDate: EpochMs
}
export const shopHoliday = shape<ShopHoliday>({ checkDate: time }, { id: number, shopId: number })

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

export interface ShiftConfig extends CheckWindows {
  id: Id
  name: string
  shopId: Id
  shortName?: string
  status?: string
  checkInTime?: ShiftTime
  checkOutTime?: ShiftTime
  checkInTimeValue: string
  checkOutTimeValue: string
}
export const shiftConfig = shape<ShiftConfig>({ id: number, name: text, shopId: number, checkInTimeValue: text, checkOutTimeValue: text }, {
  shortName: text, status: text, checkInTime: asSent, checkOutTime: asSent,
  checkInTimeStart: text, checkInTimeLen: number, checkOutTimeStart: text, checkOutTimeLen: number,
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
