/*
 * Answers which shifts and attendance records employees have, and lets managers set or remove
 * shifts and days off. A shift is kept as the plan of an existing work day, so saving and deleting
 * only fill or empty that field and never add a day. Both check the caller's right to all the days
 * concerned before changing the first one, and afterwards announce the change for the shops of
 * those days.
 */
import type { deleteShiftSchedule, getAttendanceRecords, getVocationSchedules, saveShiftSchedule } from '@/core/calls/attendance'
import { ids, type Routes, type StaffCall } from '../api'
import { ok, page, Refusal } from '../replies'
import { createSchedule, shifts } from '../salon/attendance'
import type { WorkDay } from '../salon/records'
import type { Salon } from '../salon/salon'
import { midnight } from '../salon/time'
import { seesShop, workFilter } from '../sign-in/roles'
import { isOfTeam, managesShop } from './booking-rights'

/**
 * A day that wasn't found arrives as undefined and is refused like one of a foreign shop. An empty
 * list passes for a manager, so deleting plans that are already gone still succeeds.
 */
function refuseUnlessManager(call: Pick<StaffCall, 'me' | 'role'>, days: (WorkDay | undefined)[]) {
  if (managesShop(call) && days.every(each => each && seesShop(call.me, each.shopId))) return
  throw new Refusal('AUTHORITY_FAIL', '亲，你没有操作权限')
}

/**
 * Cancelled and settled bookings don't stand in the way of a day off; expired ones do, as they may
 * still await a bill.
 */
function refuseDayOff({ reservations }: Salon, { userId, date, attendanceRecords }: WorkDay) {
  if (attendanceRecords.length) throw new Refusal('SCHEDULE_REFUSED', '该员工这天已有考勤记录，不能设置休假！')
  const open = reservations.where(each =>
    each.userId === userId && midnight(each.startTime) === date && ['NORMAL', 'BILL', 'EXPIRED'].includes(each.status))
  if (open.length) throw new Refusal('SCHEDULE_REFUSED', '该员工当天存在未结算预约！')
}

/** Shifts of the employees, and their recorded arrivals and departures. */
export const attendanceRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getAttendanceRecords>('GET /attendance/{merchantId}/attendance_record', call => {
    const { salon, me, query } = call
    const { startTime = 0, endTime = Infinity, userIds, isAllUsers, isShopAllUsers, scheduled } = query
    const isRequested = workFilter(me, query.shopId, ids(userIds))
    const isWholeShop = managesShop(call) || !!userIds || isAllUsers === 'Y' || isShopAllUsers === 'Y'
    const days = salon.workDays.filter(each => each.date >= Number(startTime) && each.date <= Number(endTime) && isRequested(each))
    const rows = salon.staff.where(({ no }) => isWholeShop || isOfTeam(call, no)).flatMap(({ id: userId, isReservation }) => {
      const ownDays = days.filter(each => each.userId === userId)
      // Employees without a day in the span get no row, so they don't take up places on a page
      // either.
      if (!ownDays.length) return []
      // Null means that shifts weren't asked for, an empty list that none are planned.
      const shiftSchedules = scheduled === 'true' ? ownDays.flatMap(each => each.plan ?? []) : null
      return { userId, isReservation, shiftSchedules, attendanceRecords: ownDays.flatMap(each => each.attendanceRecords) }
    })
    return page(rows, query)
  })

  forStaff<typeof getVocationSchedules>('GET /attendance/{merchantId}/vocation_schedule', ({ salon, query }) =>
    ok(salon.holidays.filter(each => each.shopId === Number(query.shopId))))

  forStaff<typeof saveShiftSchedule>('POST /attendance/{merchantId}/shift_schedule', call => {
    const { salon, body: { userScheduleList = [], type, shiftId } } = call
    const found = userScheduleList.map(({ userId, shiftDate }) =>
      salon.workDays.find(each => each.userId === userId && each.date === midnight(shiftDate)))
    refuseUnlessManager(call, found)
    // The cast holds because refuseUnlessManager throws as soon as one entry is undefined.
    const days = found as WorkDay[]
    const shift = shifts.find(({ id }) => id === shiftId)
    // This loop tests every day before the next one writes any. Joined into one, a refusal on the
    // third day would leave the first two already changed. A day off needs no shift, anything else
    // needs a known one.
    if (type === 'VOCATION') for (const each of days) refuseDayOff(salon, each)
    else if (!shift) throw new Refusal('INVALID_PARAMS', '请选择班次')
    for (const each of days) each.plan = createSchedule(each, type === 'VOCATION' ? 'VOCATION' : 'NORMAL', shift)
    call.announceChange('SHIFT', days.map(({ shopId }) => shopId))
    return ok()
  })

  forStaff<typeof deleteShiftSchedule>('DELETE /attendance/{merchantId}/shift_schedule', call => {
    // Days without a plan are left out first, so that reading the plan's id can't fail.
    const days = call.salon.workDays.filter(each => !!each.plan && !!call.body.ids?.includes(each.plan.id))
    refuseUnlessManager(call, days)
    for (const each of days) each.plan = undefined
    call.announceChange('SHIFT', days.map(({ shopId }) => shopId))
    return ok()
  })
}
