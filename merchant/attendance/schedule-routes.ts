import type {
  deleteShiftSchedule,
  deleteVocationSchedule,
  getVocationSchedules,
  saveShiftSchedule,
  saveVocationSchedule,
} from '@/core/calls/attendance'
import type { Booking } from '@/core/records/booking'
import type { EpochMs, Id } from '@/core/wire'
import { holidayCreations, schedulesToDelete, shiftAssignment } from '@/core/records/attendance'
import type { Routes, StaffCall } from '../api'
import { found, ok, Refusal } from '../replies'
import { isOutsideShift } from '../appointments/availability'
import { managesShop } from '../appointments/booking-permissions'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import { clock, midnight, monthAndDay } from '../salon/time'
import { refuseUnless, seesShop } from '../sign-in/roles'
import { createSchedule, findChangeableDays, findWorkDay, openWorkDay, shiftsOf, type Shift } from './shifts'

type Caller = Pick<StaffCall, 'me' | 'role'>

/** Whether the user may plan the shifts of a shop. Shop 0 is head office. */
const canPlanShop = (call: Caller, shopId: Id) => managesShop(call) && (shopId ? seesShop(call.me, shopId) : !call.me.shopId)

/** Refuses the request if `shopIds` is empty or contains a shop whose shifts the user may not plan. */
export function refuseUnlessPlanner(call: Caller, shopIds: Id[]) {
  if (shopIds.length && shopIds.every(shopId => canPlanShop(call, shopId))) return
  throw new Refusal('AUTHORITY_FAIL', '亲，你没有操作权限')
}

/** Whether a booking still needs the employee. */
const isOpen = ({ isOccupy, status }: Booking) => isOccupy === 'N' && ['NORMAL', 'BILL', 'EXPIRED'].includes(status)

function refusePast(date: EpochMs) {
  if (!(date >= midnight(Date.now()))) throw new Refusal('SCHEDULE_REFUSED', '过去时间不能操作')
}

interface Target {
  staff: Staff
  date: EpochMs
}

/** Returns the times and customers of the first three bookings as a text, such as "10:30 谭霏、11:00 林悦等". */
function nameBookings(salon: Salon, bookings: readonly Booking[]) {
  const names = [...bookings]
    .sort((one, other) => one.startTime - other.startTime)
    .slice(0, 3)
    .map(({ startTime, customerId }) => `${clock(startTime)} ${salon.customers.get(customerId ?? 0)?.name ?? ''}`)
  return names.join('、') + (bookings.length > 3 ? '等' : '')
}

/** New schedule of an employee's day. `undefined` deletes the present schedule. */
type Plan = Shift | 'dayOff' | undefined

/**
 * Returns a message why an employee's schedule can't be changed to `plan`, or `undefined` if it can. Open bookings prevent a day off and a
 * shift that would no longer include them, but not that the schedule is deleted.
 */
function findRefusal(salon: Salon, { staff, date }: Target, plan: Plan) {
  const day = findWorkDay(salon, staff.id, date)
  const isDayOff = plan === 'dayOff'
  if (day?.attendanceRecords.length) return isDayOff ? '该员工这天已有考勤记录，不能设置休假！' : '该员工这天已有考勤记录，不能修改排班'
  if (!plan) return
  const shift = day?.plan?.shift
  /** Whether a booking prevents the new schedule. A booking that was already outside the old shift doesn't prevent a new shift. */
  const isInConflict = (booking: Booking) =>
    isDayOff || (isOutsideShift(salon, booking, plan) && !(shift && isOutsideShift(salon, booking, shift)))
  const booked = salon.reservations.where(
    each => each.userId === staff.id && midnight(each.startTime) === date && isOpen(each) && isInConflict(each),
  )
  if (booked.length) return `该员工当天存在未结算预约！${nameBookings(salon, booked)}`
}

const nameTarget = ({ staff, date }: Target) => `${staff.name} ${monthAndDay(date)}：`

function refuseSchedules(salon: Salon, targets: Target[], plan?: Plan) {
  for (const target of targets) {
    refusePast(target.date)
    const refusal = findRefusal(salon, target, plan)
    if (refusal) throw new Refusal('SCHEDULE_REFUSED', (targets.length > 1 ? nameTarget(target) : '') + refusal)
  }
}

/**
 * Refuses the request if the changed shift would no longer include a booking, on today's and later days that have this shift. Ignores
 * bookings that were outside the shift before the change, and days with a check-in, which keep the old times.
 */
export function refuseShiftTimes(salon: Salon, shift: Shift) {
  for (const { userId, date } of findChangeableDays(salon, shift)) {
    const target = { staff: found(salon.staff.get(userId)), date }
    const refusal = findRefusal(salon, target, shift)
    if (refusal) throw new Refusal('SCHEDULE_REFUSED', nameTarget(target) + refusal)
  }
}

export const scheduleRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof saveShiftSchedule>('POST /attendance/{merchantId}/shift_schedule', shiftAssignment, call => {
    const {
      salon,
      body: { userScheduleList = [], type, shiftId },
    } = call
    const isDayOff = type === 'VOCATION'
    const targets = userScheduleList.map(({ userId, shiftDate }) => ({ staff: found(salon.staff.get(userId)), date: midnight(shiftDate) }))
    const shopIds = targets.map(({ staff }) => staff.shopId ?? 0)
    refuseUnlessPlanner(call, shopIds)
    const shift = isDayOff ? undefined : shiftsOf(salon).get(shiftId!)
    if (!isDayOff && (shift?.status !== 'NORMAL' || shopIds.some(shopId => shopId !== shift.shopId))) {
      throw new Refusal('SHIFT_NOT_EXITS', '该班次已删除，请重新选择')
    }
    refuseSchedules(salon, targets, shift ?? 'dayOff')
    for (const { staff, date } of targets) {
      const day = openWorkDay(salon, staff, date)
      day.replacedShiftId = isDayOff ? (day.plan?.shiftId ?? day.replacedShiftId) : undefined
      if (day.plan) day.replacedPlanIds = [...(day.replacedPlanIds ?? []), day.plan.id]
      day.plan = createSchedule(day, shift)
    }
    call.announceChange('SHIFT', shopIds)
    return ok()
  })

  forStaff<typeof deleteShiftSchedule>('DELETE /attendance/{merchantId}/shift_schedule', schedulesToDelete, call => {
    const planned = call.salon.workDays.filter(each => !!each.plan)
    const isRequested = (id?: Id) => !!id && !!call.body.ids?.includes(id)
    if (planned.some(({ replacedPlanIds = [] }) => replacedPlanIds.some(isRequested)))
      throw new Refusal('SCHEDULE_REFUSED', '该排班刚被同事修改，请重新选择')
    const days = planned.filter(each => isRequested(each.plan!.id))
    // If a colleague has already deleted the schedules, there is nothing left to do.
    if (!days.length) return ok()
    refuseUnlessPlanner(
      call,
      days.map(({ shopId }) => shopId),
    )
    refuseSchedules(
      call.salon,
      days.map(({ userId, date }) => ({ staff: found(call.salon.staff.get(userId)), date })),
    )
    for (const each of days) {
      const shift = shiftsOf(call.salon).get(each.replacedShiftId!)
      each.plan = shift?.status === 'NORMAL' ? createSchedule(each, shift) : undefined
      each.replacedShiftId = undefined
    }
    call.announceChange(
      'SHIFT',
      days.map(({ shopId }) => shopId),
    )
    return ok()
  })

  forStaff<typeof getVocationSchedules>('GET /attendance/{merchantId}/vocation_schedule', ({ salon, me, query }) =>
    ok(salon.holidays.where(each => each.shopId === Number(query.shopId) && (!each.shopId || seesShop(me, each.shopId)))),
  )

  forStaff<typeof saveVocationSchedule>('POST /attendance/{merchantId}/vocation_schedule', holidayCreations, call => {
    const { salon } = call
    const sent = Array.isArray(call.body) ? (call.body as { shopId: Id; checkDate: EpochMs }[]) : []
    const holidays = sent.map(({ shopId, checkDate }) => ({ shopId: Number(shopId), checkDate: midnight(checkDate) }))
    refuseUnless(call.me, 'openAttendance')
    refuseUnlessPlanner(
      call,
      holidays.map(({ shopId }) => shopId),
    )
    for (const { shopId, checkDate } of holidays) {
      refusePast(checkDate)
      const booked = salon.reservations.where(each => each.shopId === shopId && midnight(each.startTime) === checkDate && isOpen(each))
      if (booked.length)
        throw new Refusal(
          'SCHEDULE_REFUSED',
          `${monthAndDay(checkDate)}还有${booked.length}个未结算预约（${nameBookings(salon, booked)}），请先处理`,
        )
    }
    const saved = holidays.map(holiday => {
      const [known] = salon.holidays.where(each => each.shopId === holiday.shopId && each.checkDate === holiday.checkDate)
      return known ?? salon.holidays.add(holiday)
    })
    call.announceChange(
      'SHIFT',
      holidays.map(({ shopId }) => shopId),
    )
    return ok(saved)
  })

  forStaff<typeof deleteVocationSchedule>('DELETE /attendance/{merchantId}/vocation_schedule/:id', call => {
    const { salon, id } = call
    const holiday = salon.holidays.get(id)
    if (!holiday) return ok()
    refuseUnless(call.me, 'openAttendance')
    refuseUnlessPlanner(call, [holiday.shopId])
    salon.holidays.delete(id)
    call.announceChange('SHIFT', holiday.shopId)
    return ok()
  })
}
