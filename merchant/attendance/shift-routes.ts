import type { deleteShiftConfig, getShiftConfigs, saveShiftConfig } from '@/core/calls/attendance'
import { longestShiftName, savedShifts, type SavedShift } from '@/core/records/attendance'
import type { Id } from '@/core/wire'
import type { Routes } from '../api'
import { found, ok, Refusal } from '../replies'
import type { Salon } from '../salon/salon'
import { refuseUnless } from '../sign-in/roles'
import { refuseShiftTimes, refuseUnlessPlanner } from './schedule-routes'
import { shiftsOf, shortenShiftName, toShiftConfig, updateScheduledShifts, type Shift } from './shifts'

/** Whether the value is a time such as "09:30". The hours need two digits, because times are compared as texts. */
const isTime = (value: unknown) => /^([01]\d|2[0-3]):[0-5]\d$/.test(String(value))

const findSaved = (salon: Salon, { id }: SavedShift): Shift | undefined =>
  id ? found(shiftsOf(salon).where(each => each.id === id && each.status === 'NORMAL')[0]) : undefined

/** Checks a sent shift and returns its fields. A shift has to end on the day on which it begins. */
function parseShift({ name, shopId, checkInTime, checkOutTime, ...windows }: SavedShift): Omit<Shift, 'id'> {
  const isValid =
    !!name?.trim() && name.length <= longestShiftName && isTime(checkInTime) && isTime(checkOutTime) && checkOutTime > checkInTime
  if (!isValid) throw new Refusal('INVALID_PARAMS', '请检查班次名称和时间')
  const { checkInTimeStart, checkInTimeLen, checkOutTimeStart, checkOutTimeLen } = windows
  return {
    name,
    shopId,
    checkInTime,
    checkOutTime,
    shortName: shortenShiftName(name),
    status: 'NORMAL',
    checkInTimeStart,
    checkInTimeLen,
    checkOutTimeStart,
    checkOutTimeLen,
  }
}

export const shiftRoutes: Routes = ({ forStaff }) => {
  forStaff<typeof getShiftConfigs>('GET /attendance/{merchantId}/shift_config', ({ salon, query }) =>
    ok(
      shiftsOf(salon)
        .where(each => each.shopId === Number(query.shopId))
        .map(toShiftConfig),
    ),
  )

  forStaff<typeof saveShiftConfig>('POST /attendance/{merchantId}/shift_config', savedShifts, call => {
    const { salon } = call
    const sent = Array.isArray(call.body) ? (call.body as SavedShift[]) : []
    const shifts = sent.map(each => ({ saved: findSaved(salon, each), fields: parseShift(each) }))
    const shopIds: Id[] = shifts.flatMap(({ saved, fields }) => [fields.shopId, saved?.shopId ?? fields.shopId])
    refuseUnless(call.me, 'openAttendance')
    refuseUnlessPlanner(call, shopIds)
    for (const { saved, fields } of shifts) if (saved) refuseShiftTimes(salon, { ...saved, ...fields })
    const ids = shifts.map(({ saved, fields }) => {
      if (!saved) return shiftsOf(salon).add(fields).id
      updateScheduledShifts(salon, Object.assign(saved, fields, { status: saved.status }))
      return saved.id
    })
    call.announceChange('SHIFT', shopIds)
    return ok(ids)
  })

  forStaff<typeof deleteShiftConfig>('DELETE /attendance/{merchantId}/shift_config/:id', call => {
    const shift = found(shiftsOf(call.salon).get(call.id))
    refuseUnless(call.me, 'openAttendance')
    refuseUnlessPlanner(call, [shift.shopId])
    // The shift isn't removed, because schedules and attendance records refer to it.
    shift.status = 'DELETED'
    call.announceChange('SHIFT', shift.shopId)
    return ok()
  })
}
