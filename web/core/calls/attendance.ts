import type { ShiftAssignment, ShopHoliday, StaffAttendance } from '../records/attendance'
import { read, write } from '../request/calls'
import type { EpochMs, Id } from '../wire'

export interface AttendanceQuery {
  startTime: EpochMs
  endTime: EpochMs
  shopId: Id
  /** One of the staff, or several joined with commas. */
  userIds?: Id | string
  isAllUsers?: 'Y'
  isShopAllUsers?: 'Y'
  /** With the shifts that were planned; with what came of them. */
  scheduled: boolean
  calculated: boolean
  pageNum: number
  pageSize: number
}

export const getAttendanceRecords = read<AttendanceQuery, StaffAttendance[]>('GET /attendance/{merchantId}/attendance_record')
export const createAttendanceRecord = write('POST /attendance/{merchantId}/attendance_record', { changes: 'attendance' })
export const addAttendanceRecord = write('POST /attendance/{merchantId}/attendance_record/add', { changes: 'attendance' })
/** The record's id is the second argument. */
export const updateAttendanceRecord = write('PATCH /attendance/{merchantId}/attendance_record/:id', { changes: 'attendance' })

export const getShiftConfigs = read('GET /attendance/{merchantId}/shift_config')
export const saveShiftConfig = write('POST /attendance/{merchantId}/shift_config', { changes: 'shift' })
export const deleteShiftConfig = write<Id>('DELETE /attendance/{merchantId}/shift_config/:id', { changes: 'shift' })
/** Answers with a text to show, if it has one. */
export const saveShiftSchedule = write<ShiftAssignment, string | null>('POST /attendance/{merchantId}/shift_schedule', { changes: 'shift' })
export const deleteShiftSchedule = write<{ ids: Id[] }>('DELETE /attendance/{merchantId}/shift_schedule', {
  changes: 'shift',
  asBody: true,
})

export const getVocationSchedules = read<{ shopId: Id }, ShopHoliday[]>('GET /attendance/{merchantId}/vocation_schedule')
export const saveVocationSchedule = write('POST /attendance/{merchantId}/vocation_schedule', { changes: 'shift' })
export const deleteVocationSchedule = write<Id>('DELETE /attendance/{merchantId}/vocation_schedule/:id', { changes: 'shift' })

/** Ties a staff account, the second argument, to the phone it checks in with, or unties it. */
export const bindAttendanceDevice = write('PATCH /auth/{merchantId}/account/:id', { changes: 'staff' })
