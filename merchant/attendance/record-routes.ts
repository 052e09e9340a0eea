import type { addAttendanceRecord, createAttendanceRecord, getAttendanceRecords, updateAttendanceRecord } from '@/core/calls/attendance'
import { attendanceChange, attendanceRemark, checkIn, longestDayRemark, type StaffAttendance } from '@/core/records/attendance'
import type { Id } from '@/core/wire'
import { parseIds, type Routes, type StaffCall } from '../api'
import { ok, page, Refusal } from '../replies'
import { isOfTeam, managesShop } from '../appointments/booking-permissions'
import type { Staff, WorkDay } from '../salon/records'
import { midnight } from '../salon/time'
import { seesShop } from '../sign-in/roles'
import { checkInOrOut, compareWithShift } from './check-in'
import { linkedPhonesOf, refuseOtherDevice } from './device-links'
import { refuseInvalidCode } from './entrance-code'
import { dayId, openWorkDay } from './shifts'

function parseRemark(text: unknown) {
  const remark = String(text ?? '').trim()
  if (remark && remark.length <= longestDayRemark) return remark
  throw new Refusal('INVALID_PARAMS', remark ? `备注最多${longestDayRemark}个字符` : '请输入备注')
}

/**
 * Returns a filter for the employees whom the query selects and the user may see. The query's shop only matters without `userIds`: 0 is
 * head office, and -1 or no shop stands for all shops.
 */
function requestedStaffFilter({ me, query }: StaffCall<Parameters<typeof getAttendanceRecords>[0]>) {
  const shopId = Number(query.shopId ?? -1)
  const userIds = parseIds(query.userIds)
  return (staff: Staff) =>
    staff.status === 'NORMAL'
    && (userIds.length ? userIds.includes(staff.id) : shopId < 0 || (staff.shopId ?? 0) === shopId)
    && (staff.id === me.id || (staff.shopId ? seesShop(me, staff.shopId) : !me.shopId))
}

export const recordRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getAttendanceRecords>('GET /attendance/{merchantId}/attendance_record', call => {
    const { salon, query } = call
    const now = Date.now()
    const { startTime = 0, endTime = Infinity, isAllUsers, isShopAllUsers, scheduled } = query
    const isManager = managesShop(call)
    // Every employee can load the shifts of the whole shop, because the appointment board shows them.
    const isWholeShop = isManager || isAllUsers === 'Y' || isShopAllUsers === 'Y'
    const staff = salon.staff.where(requestedStaffFilter(call)).filter(({ no }) => isWholeShop || isOfTeam(call, no))
    const rows = page(staff, query)
    const days = new Map<Id, WorkDay[]>(rows.content.map(({ id }) => [id, []]))
    for (const each of salon.workDays) {
      if (each.date >= Number(startTime) && each.date <= Number(endTime)) days.get(each.userId)?.push(each)
    }

    function toRow({ id: userId, no, name: userName, avatar, gender, isReservation }: Staff): StaffAttendance {
      const own = days.get(userId)!
      return {
        userId,
        userName,
        avatar,
        gender,
        isReservation,
        ...(isManager && { appCheckSn: linkedPhonesOf(salon).get(userId) }),
        shiftSchedules: scheduled === 'true' ? own.flatMap(({ plan }) => plan ?? []) : null,
        // Employees only see on which days colleagues have an attendance record, but not its content.
        attendanceRecords: own.flatMap(each =>
          each.attendanceRecords.map(record =>
            isManager || isOfTeam(call, no) ? compareWithShift(salon, each, record, now) : { id: record.id, checkDate: record.checkDate },
          ),
        ),
      }
    }
    return ok(rows.content.map(toRow), { count: rows.count })
  })

  forStaff<typeof createAttendanceRecord>('POST /attendance/{merchantId}/attendance_record', checkIn, call => {
    const { salon, me, body } = call
    const now = Date.now()
    refuseInvalidCode(body, me, now)
    refuseOtherDevice(call)
    checkInOrOut(salon, me, now, body.shiftSchedule?.shiftId)
    call.announceChange('ATTENDANCE', me.shopId)
    return ok()
  })

  // The request also contains the times of the record, but employees can't change them.
  forStaff<typeof updateAttendanceRecord>(
    'PATCH /attendance/{merchantId}/attendance_record/:id',
    attendanceChange,
    ({ salon, me, id, body, announceChange }) => {
      const record = salon.workDays
        .filter(({ userId }) => userId === me.id)
        .flatMap(day => day.attendanceRecords)
        .find(each => each.id === id)
      if (!record) throw new Refusal('AUTHORITY_FAIL', '只能修改自己的考勤异常备注')
      record.remark = parseRemark(body.remark)
      announceChange('ATTENDANCE', me.shopId)
      return ok()
    },
  )

  forStaff<typeof addAttendanceRecord>(
    'POST /attendance/{merchantId}/attendance_record/add',
    attendanceRemark,
    ({ salon, me, body, announceChange }) => {
      const remark = parseRemark(body.remark)
      const date = midnight(Number(body.checkDate))
      if (!(date <= Date.now())) throw new Refusal('INVALID_PARAMS', '只能为今天及以前的日期添加备注')
      const day = openWorkDay(salon, me, date)
      const [record] = day.attendanceRecords
      if (record) record.remark = remark
      else day.attendanceRecords.push({ id: dayId(me.id, date), checkDate: date, remark })
      announceChange('ATTENDANCE', me.shopId)
      return ok()
    },
  )
}
