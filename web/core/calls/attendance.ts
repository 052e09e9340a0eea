import {
  shopHoliday, staffAttendance, type ShiftAssignment, type ShopHoliday, type StaffAttendance,
} from '../records/attendance'
import { read, write } from '../request/calls'
import { list } from '../request/shape'
import type { EpochMs, Id } from '../wire'

export interface AttendanceQuery {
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
  pageNum: number
  pageSize: number
}

export const getAttendanceRecords = read<AttendanceQuery, StaffAttendance[]>('GET /attendance/{merchantId}/attendance_record', {
  arrives: list(staffAttendance),
})

/** Returns a message to show, if there is one. */
export const saveShiftSchedule = write<ShiftAssignment, string | null>('POST /attendance/{merchantId}/shift_schedule', { changes: 'shift' })
export const deleteShiftSchedule = write<{ ids: Id[] }>('DELETE /attendance/{merchantId}/shift_schedule', {
  changes: 'shift',
  asBody: true,
})

export const getVocationSchedules = read<{ shopId: Id }, ShopHoliday[]>('GET /attendance/{merchantId}/vocation_schedule', {
  arrives: list(shopHoliday),
})
