import {
  type holidayCreations,
  type schedulesToDelete,
  shiftConfig,
  shopHoliday,
  staffAttendance,
  type AttendanceChange,
  type AttendanceRemark,
  type CheckIn,
  type SavedShift,
  type ShiftAssignment,
  type ShiftConfig,
  type ShopHoliday,
  type StaffAttendance,
} from '../records/attendance'
import type { AccountChange } from '../records/sign-in'
import { read, write } from '../request/calls'
import { list, type RecordOf } from '../request/shape'
import type { EpochMs, Id, Paging } from '../wire'

export interface AttendanceQuery extends Paging {
  startTime: EpochMs
  endTime: EpochMs
  /** Id of the shop, or 0 for head office. Not needed with `userIds`. */
  shopId?: Id
  userIds?: Id | string
  isAllUsers?: 'Y'
  isShopAllUsers?: 'Y'
  /** Whether the reply contains the shifts. */
  scheduled: boolean
  /** Whether the reply contains the attendance that the server calculates from the shifts. */
  calculated: boolean
}

export const getAttendanceRecords = read<AttendanceQuery, StaffAttendance[]>('GET /attendance/{merchantId}/attendance_record', {
  returns: list(staffAttendance),
})

/** Checks the user in or out. The code "NO_BIND_SN" means that the account isn't linked to this phone. */
export const createAttendanceRecord = write<CheckIn>('POST /attendance/{merchantId}/attendance_record', { changes: 'attendance' })

/** Saves the remark of an attendance record. The server ignores changes of the other fields. */
export const updateAttendanceRecord = write<AttendanceChange>('PATCH /attendance/{merchantId}/attendance_record/:id', {
  changes: 'attendance',
})

/** Adds a remark to a day without an attendance record. */
export const addAttendanceRecord = write<AttendanceRemark>('POST /attendance/{merchantId}/attendance_record/add', {
  changes: 'attendance',
})

/** Links an employee's account to the phone that the employee checks in with. An empty text removes the link. */
export const bindAttendanceDevice = write<Pick<AccountChange, 'appCheckSn' | 'crmSn'>>('PATCH /auth/{merchantId}/account/:userId', {
  changes: 'attendance',
})

export const getShiftConfigs = read<{ shopId: Id }, ShiftConfig[]>('GET /attendance/{merchantId}/shift_config', {
  returns: list(shiftConfig),
})
/** Saves the shifts of a shop. The list has to contain all of them. Returns the id of each shift, unless the server sends none. */
export const saveShiftConfig = write<SavedShift[], Id[] | null>('POST /attendance/{merchantId}/shift_config', { changes: 'shift' })
export const deleteShiftConfig = write<Id>('DELETE /attendance/{merchantId}/shift_config/:id', { changes: 'shift' })

/** Assigns shifts or days off to employees. Returns a message to show, or `null`. */
export const saveShiftSchedule = write<ShiftAssignment, string | null>('POST /attendance/{merchantId}/shift_schedule', { changes: 'shift' })
export const deleteShiftSchedule = write<RecordOf<typeof schedulesToDelete>>('DELETE /attendance/{merchantId}/shift_schedule', {
  changes: 'shift',
  asBody: true,
})

/** Loads the days on which the whole shop is closed, not the days off of single employees. */
export const getVocationSchedules = read<{ shopId: Id }, ShopHoliday[]>('GET /attendance/{merchantId}/vocation_schedule', {
  returns: list(shopHoliday),
})
export const saveVocationSchedule = write<RecordOf<typeof holidayCreations>, ShopHoliday[]>(
  'POST /attendance/{merchantId}/vocation_schedule',
  {
    changes: 'shift',
  },
)
export const deleteVocationSchedule = write<Id>('DELETE /attendance/{merchantId}/vocation_schedule/:id', { changes: 'shift' })
