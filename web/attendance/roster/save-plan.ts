import { deleteShiftSchedule, deleteVocationSchedule, saveShiftSchedule, saveVocationSchedule } from '@/core/calls/attendance'
import { dayStart, formatTime } from '@/core/format/dates'
import type { ShiftConfig, ShiftSchedule } from '@/core/records/attendance'
import type { Id, Reply } from '@/core/wire'
import { dayOf, type Day } from '@/kit/date-picker/calendar'
import { listHolidays } from '@/salon/booking/holidays'
import type { RosterRow } from './use-roster'

export interface Cell {
  row: RosterRow
  day: Day
}

/** What the user has chosen for the planned days: a shift, a day off for the employees, a holiday of the whole shop, or to cancel these. */
export type Choice = ShiftConfig | 'holiday' | 'dayOff' | 'cancel' | 'endHoliday'

interface Plan {
  shopId: Id
  cells: Cell[]
  schedules: (ShiftSchedule | undefined)[]
  /** The schedules to delete if the user has chosen "cancel". */
  cancelled: (ShiftSchedule | undefined)[]
  /** The day on which the whole shop is closed or opened again, if the user has tapped a date instead of cells. */
  holiday?: Day
  holidayId?: Id
}

/** Saves a shift for the cells or, without `shift`, days off. */
function saveSchedules({ shopId, cells, schedules }: Plan, shift?: ShiftConfig) {
  const userScheduleList = cells.map(({ row, day }, index) => ({
    userId: row.userId,
    userName: row.name,
    shopId,
    shiftDate: dayStart(day),
    attId: schedules[index]?.id,
  }))
  if (!shift) return saveShiftSchedule({ userScheduleList, type: 'VOCATION' })
  const { id: shiftId, name, shortName, checkInTime, checkOutTime } = shift
  return saveShiftSchedule({ userScheduleList, type: 'NORMAL', shiftId, shift: { name, shortName, checkInTime, checkOutTime } })
}

function saveHolidays({ shopId, cells, holiday }: Plan) {
  const days = new Set(holiday ? [holiday] : cells.map(({ day }) => day))
  return saveVocationSchedule([...days].map(day => ({ shopId, checkDate: dayStart(day) })))
}

/**
 * Returns the message for saved shifts. Also names the days on which the shop is closed, because the roster shows no shifts on them. A
 * colleague may have closed the shop after the user selected the cells.
 */
async function describeSaved({ shopId, cells }: Plan) {
  const holidays = new Set((await listHolidays(shopId)).map(({ checkDate }) => dayOf(checkDate)))
  const closed = [...new Set(cells.map(({ day }) => day))].filter(day => holidays.has(day)).map(day => formatTime(day, 'M月D日'))
  return closed.length ? `${closed.join('、')}已设为全员公休，取消公休后才显示排班` : '排班成功'
}

/**
 * Saves what the user has chosen, and returns the server's reply. If its code is "SUCCESS", a text in `content` is the message for the
 * user. Otherwise, ignore `content`: it can say that the shifts were saved.
 */
export async function savePlan(choice: Choice, plan: Plan): Promise<Reply<unknown>> {
  if (choice === 'endHoliday') return deleteVocationSchedule(plan.holidayId ?? 0)
  if (choice === 'holiday') return saveHolidays(plan)
  if (choice === 'cancel') return deleteShiftSchedule({ ids: plan.cancelled.flatMap(schedule => schedule?.id ?? []) })
  const [reply, text] = await Promise.all([saveSchedules(plan, choice === 'dayOff' ? undefined : choice), describeSaved(plan)])
  return { ...reply, content: reply.content || text }
}
