import {
  shiftConfig, shopHoliday, staffAttendance, type AttendanceRecord, type CheckIn, type SavedShift, type ShiftAssignment, type ShiftConfig,
  type ShiftCopy, type ShopHoliday, type StaffAttendance,
} from '../records/attendance'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { EpochMs, Id, Paging } from '../wire'

export interface AttendanceQuery extends Paging {
  startTime: EpochMs
  endTime: EpochMs
  shopId: Id
  /** One employee, or several joined with commas. */
  userIds?: Id | string
  isAllUsers?: 'Y'
  isShopAllUsers?: 'Y'
  /** Includes the shifts, and the attendance calculated from them. */
  scheduled: boolean
  calculated: boolean
}

export const getAttendanceRecords = read<AttendanceQuery, StaffAttendance[]>('GET /attendance/{merchantId}/attendance_record', {
  returns: list(staffAttendance),
})

/**
 * Checks the user in or out. "NO_BIND_SN" if the phone isn't linked to the account, "ATTENDANCE_NO_SHIFT_SCHEDULE" if the user has
 * no shift today.
 */
export const createAttendanceRecord = write<CheckIn>('POST /attendance/{merchantId}/attendance_record', { changes: 'attendance' })

/** Saves the remark of a record. The server only takes over the remark. */
export const updateAttendanceRecord = write<
  Pick<AttendanceRecord, 'shiftId' | 'checkInTime' | 'checkOutTime' | 'remark'> & { shift?: ShiftCopy }
>('PATCH /attendance/{merchantId}/attendance_record/:id', { changes: 'attendance' })

/** Adds a remark to a day without a record. */
export const addAttendanceRecord = write<{ remark: string; checkDate: EpochMs }>('POST /attendance/{merchantId}/attendance_record/add', {
  changes: 'attendance',
})

/** Links an employee's account to the phone, or the WeChat identity, to check in with. Empty texts remove the link. */
export const bindAttendanceDevice = write<{ appCheckSn: string; crmSn?: string }>('PATCH /auth/{merchantId}/account/:userId', {
  changes: 'attendance',
})

export const getShiftConfigs = read<{ shopId: Id }, ShiftConfig[]>('GET /attendance/{merchantId}/shift_config', { returns: list(shiftConfig) })
/** Saves all shifts of a shop. */
export const saveShiftConfig = write<SavedShift[]>('POST /attendance/{merchantId}/shift_config', { changes: 'shift' })
export const deleteShiftConfig = write<Id>('DELETE /attendance/{merchantId}/shift_config/:id', { changes: 'shift' })

/** Returns a message to show, if there is one. "SHIFT_NOT_EXITS" if the shift has been deleted. */
export const saveShiftSchedule = write<ShiftAssignment, string | null>('POST /attendance/{merchantId}/shift_schedule', { changes: 'shift' })
export const deleteShiftSchedule = write<{ ids: Id[] }>('DELETE /attendance/{merchantId}/shift_schedule', {
  changes: 'shift',
  asBody: true,
})

export const getVocationSchedules = read<{ shopId: Id }, ShopHoliday[]>('GET /attendance/{merchantId}/vocation_schedule', {
  returns: list(shopHoliday),
})
export const saveVocationSchedule = write<{ shopId: Id; checkDate: EpochMs }[], ShopHoliday[]>('POST /attendance/{merchantId}/vocation_schedule', {
  changes: 'shift',
})
export const deleteVocationSchedule = write<Id>('DELETE /attendance/{merchantId}/vocation_schedule/:id', { changes: 'shift' })
