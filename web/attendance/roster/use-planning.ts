import { computed, ref, shallowReactive, shallowRef, watch } from 'vue'
import { formatTime, weekdayOf } from '@/core/format/dates'
import type { ShiftSchedule } from '@/core/records/attendance'
import { message } from '@/core/services'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import type { Day } from '@/kit/date-picker/calendar'
import { confirm } from '@/runtime/confirm'
import { shiftLabel } from '../shifts'
import { savePlan, type Cell, type Choice } from './save-plan'
import { attendanceOn, type RosterRow, type useRoster } from './use-roster'

const keyOf = ({ row, day }: Cell) => `${row.userId} ${day}`

const dayText = (day: Day) => `${formatTime(day, 'M月D日')} ${weekdayOf(day)}`

/**
 * Plans the shifts, days off and holidays in a roster. `tapCell` plans one cell, `holdCell` starts a selection of several cells. `showDay`
 * is called after a tap on a cell that can no longer be planned, to show its details.
 */
export function usePlanning(roster: ReturnType<typeof useRoster>, showDay: (cell: Cell) => void) {
  const { isManager, shopId, month, days, rows, shifts, holidayIds, calendar } = roster
  const selected = shallowReactive(new Map<string, Cell>())
  const isBatch = ref(false)
  const isSheetOpen = ref(false)
  /** Title of the sheet: the employee and day of the tapped cell. It stays while the sheet closes. */
  const sheetTitle = ref('')
  /** The day on which the sheet offers to close the whole shop or to open it again. `undefined` if the sheet is about selected cells. */
  const holiday = ref<Day>()
  const holidayChoice = ref<'holiday' | 'endHoliday'>('endHoliday')

  function endPlanning() {
    selected.clear()
    isBatch.value = false
    isSheetOpen.value = false
  }
  watch([shopId, month], endPlanning)

  const isPast = (day: Day) => day < calendar.value.today
  const isHoliday = (day: Day) => calendar.value.holidays.has(day)
  const hasRecord = ({ row, day }: Cell) => row.records.has(day)
  /**
   * Whether a cell can be planned. The server also refuses changes that conflict with bookings (`merchant/attendance/schedule-routes.ts`).
   */
  const canPlan = (cell: Cell) => !isPast(cell.day) && !hasRecord(cell) && !isHoliday(cell.day)

  /** Returns an error message if the user can neither plan the cell nor open its details, otherwise `false`. */
  function findPlanningError(cell: Cell) {
    const { schedule, record } = attendanceOn(cell.row, cell.day)
    if (isManager) return isPast(cell.day) && !schedule && !record && '过去时间不能操作'
    return !(schedule && (record || isPast(cell.day))) && '您没有权限设置或修改班次'
  }

  function openHolidaySheet(day: Day) {
    holiday.value = day
    holidayChoice.value = isHoliday(day) ? 'endHoliday' : 'holiday'
    sheetTitle.value = dayText(day)
    isSheetOpen.value = true
  }

  function tapDay(day: Day) {
    if (isHoliday(day)) return openHolidaySheet(day)
    if (isBatch.value) return togglePlannable(rows.value.map(row => ({ row, day })))
    if (isPast(day)) return message.error('过去时间不能操作')
    openHolidaySheet(day)
  }

  function toggleCells(cells: Cell[]) {
    const isComplete = cells.every(cell => selected.has(keyOf(cell)))
    for (const cell of cells) {
      if (isComplete) selected.delete(keyOf(cell))
      else selected.set(keyOf(cell), cell)
    }
  }

  function togglePlannable(cells: Cell[]) {
    const free = cells.filter(canPlan)
    if (free.length) toggleCells(free)
    else message.error('没有可以排班的日期')
  }

  /**
   * Opens the planning sheet for a cell or, if the day is past or has an attendance record, the cell's details. In batch mode, selects or
   * deselects the cell instead.
   */
  function tapCell(cell: Cell) {
    if (isHoliday(cell.day) && isManager) return openHolidaySheet(cell.day)
    const refusal = findPlanningError(cell)
    if (refusal) return message.error(refusal)
    if (hasRecord(cell) || isPast(cell.day)) {
      return isBatch.value ? message.error(hasRecord(cell) ? '该员工这天已有考勤记录，不能修改排班' : '过去时间不能操作') : showDay(cell)
    }
    if (isBatch.value) return toggleCells([cell])
    selected.clear()
    toggleCells([cell])
    holiday.value = undefined
    sheetTitle.value = `${cell.row.name} ${dayText(cell.day)}`
    isSheetOpen.value = true
  }

  function holdCell(cell: Cell) {
    if (isHoliday(cell.day) && isManager) return openHolidaySheet(cell.day)
    const refusal = findPlanningError(cell)
    if (refusal) return message.error(refusal)
    if (isManager) isBatch.value = true
  }

  /** The selected cells' schedules. They are read from the current rows, because a colleague may have changed them since. */
  const schedules = computed(() => {
    const current = new Map(rows.value.map(row => [row.userId, row]))
    return [...selected.values()].map(({ row, day }) => current.get(row.userId)?.schedules.get(day))
  })
  const isDayOff = (schedule?: ShiftSchedule) => schedule?.type === 'VOCATION'
  /**
   * Whether each selected cell was a day off when the sheet was opened. If a colleague cancels a day off meanwhile, the employee's shift
   * applies again, and must not be cancelled instead.
   */
  const wereDaysOff = shallowRef<boolean[]>([])

  const choices = computed((): { text: string; suffix?: string; key: Choice }[] => {
    const close = { text: '全员公休', suffix: '全店', key: 'holiday' } as const
    if (holiday.value) return [holidayChoice.value === 'holiday' ? close : { text: '取消全员公休', key: 'endHoliday' }]
    const areDaysOff = wereDaysOff.value.every((wasDayOff, place) => wasDayOff || isDayOff(schedules.value[place]))
    return [
      ...(shifts.value ?? []).map(shift => ({ text: shiftLabel(shift), key: shift })),
      close,
      { text: '休假', key: 'dayOff' },
      ...(schedules.value.every(Boolean) ? [{ text: areDaysOff ? '取消休假' : '取消排班', key: 'cancel' as const }] : []),
    ]
  })

  const { save } = useSave(
    async (choice: Choice) => {
      const plan = {
        shopId: shopId.value,
        cells: [...selected.values()],
        schedules: schedules.value,
        cancelled: schedules.value.filter((schedule, place) => isDayOff(schedule) || !wereDaysOff.value[place]),
        holiday: holiday.value,
        holidayId: holidayIds.value.get(holiday.value!),
      }
      const reply = await whileSaving(savePlan(choice, plan))
      if (choice !== 'holiday' || reply.code === 'SUCCESS' || !reply.message) return reply
      // Shows the message in a dialog that stays open, because it can name bookings that have to be moved first.
      void confirm({ content: reply.message, showCancel: false, confirmText: '知道了' })
      return false
    },
    ({ content }) => {
      message.showToast({ title: typeof content === 'string' && content ? content : '设置成功', icon: 'success' })
      if (!holiday.value) endPlanning()
    },
  )

  /**
   * Saves the choice, or ends the planning if the user has closed the sheet (-1). After a sheet about a holiday, batch mode and the
   * selected cells stay.
   */
  function choose(choice: Choice | -1) {
    if (choice !== -1) return void save(choice)
    if (!holiday.value) endPlanning()
  }
  watch(isSheetOpen, isOpen => {
    if (isOpen) wereDaysOff.value = schedules.value.map(isDayOff)
    // Deselects a single cell when the sheet closes. If the user has saved, the selection has already been read.
    else if (!isBatch.value) selected.clear()
  })

  return {
    selected,
    isSelected: (row: RosterRow, day: Day) => selected.has(keyOf({ row, day })),
    isBatch,
    isSheetOpen,
    sheetTitle,
    choices,
    choose,
    tapCell,
    holdCell,
    tapRow: (row: RosterRow) => togglePlannable(days.value.map(day => ({ row, day }))),
    tapDay,
    openChoices() {
      holiday.value = undefined
      sheetTitle.value = ''
      if (selected.size) isSheetOpen.value = true
      else message.error('请选择设置班次的单元格')
    },
    endPlanning,
  }
}
