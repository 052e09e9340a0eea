import { computed, markRaw, ref, watch } from 'vue'
import { getAttendanceRecords } from '@/core/calls/attendance'
import { monthPeriod, type Month } from '@/core/format/month'
import { leadsShops } from '@/core/metadata/roles'
import type { AttendanceRecord, ShiftSchedule } from '@/core/records/attendance'
import { today as currentTime, useShownMonth } from '@/core/new-day'
import { contentOf } from '@/core/request/content-of'
import { useKeptParams, usePageParams } from '@/core/router/pages'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { dayOf, listDays, type Day } from '@/kit/date-picker/calendar'
import { listHolidays } from '@/salon/booking/holidays'
import type { AttendanceDay } from '../day-marks/marks'
import { loadShifts } from '../shifts'
import { firstPlannedShop, plannedShops } from '../shops'

export interface RosterRow {
  userId: Id
  name: string
  avatar?: string
  /** Planned shifts by day. These and the `records` are created on first access, because most rows are never scrolled into view. */
  readonly schedules: ReadonlyMap<Day, ShiftSchedule>
  readonly records: ReadonlyMap<Day, AttendanceRecord>
}

export const attendanceOn = ({ schedules, records }: RosterRow, day: Day): AttendanceDay => ({
  day,
  schedule: schedules.get(day),
  record: records.get(day),
})

/**
 * Loads the shifts and attendance of all employees of a shop in a month, in the server's order (`merchant/attendance/record-routes.ts`).
 */
async function loadRows(shopId: Id, { year, month }: Month): Promise<RosterRow[]> {
  const { start: startTime, end: endTime } = monthPeriod({ year, month })
  // With a page size of 0, the server returns all employees. A selected day must include everyone.
  const reply = await getAttendanceRecords({ shopId, startTime, endTime, calculated: false, scheduled: true, pageNum: 1, pageSize: 0 })
  return contentOf(reply).map(({ userId = 0, userName = '', avatar, shiftSchedules, attendanceRecords }) => {
    let schedules: RosterRow['schedules'] | undefined
    let records: RosterRow['records'] | undefined
    return markRaw({
      userId,
      name: userName,
      avatar,
      get schedules() {
        return (schedules ??= new Map(shiftSchedules?.map(each => [dayOf(each.shiftDate), each])))
      },
      get records() {
        return (records ??= new Map(attendanceRecords?.map(each => [dayOf(each.checkDate ?? 0), each])))
      },
    })
  })
}

/** Loads the roster of a shop in a month. Changing `shopId` or `month` loads another one. */
export function useRoster() {
  const params = usePageParams<'attendanceRoster'>()
  const keep = useKeptParams<'attendanceRoster'>()
  const me = metadata.getMuser()
  const isManager = leadsShops(me.managerRole)

  const shops = computed(plannedShops)
  const chosenShop = ref(params.shopId)
  const shopId = computed({
    // Computed, because the configuration with the shops may only arrive after the page has opened.
    get: () => firstPlannedShop(chosenShop.value),
    set(id) {
      chosenShop.value = id
      keep({ shopId: id })
    },
  })

  const today = computed(() => dayOf(currentTime.value))
  const month = useShownMonth()
  const days = computed(() => {
    const { start, end } = monthPeriod(month.value)
    return listDays(dayOf(start), dayOf(end))
  })

  const shifts = useLatest(loadShifts, { of: 'shift', shops: shopId => shopId })
  const holidays = useLatest(listHolidays, { of: 'shift', shops: shopId => shopId })
  const rows = useLatest(loadRows, { of: ['attendance', 'shift'], shops: shopId => shopId })
  const parts = [shifts, rows]
  /** Whether the user can't plan because the shifts haven't loaded. The table then shows a button to try again instead of its rows. */
  const lacksShifts = computed(() => isManager && !shifts.answer.value && !!shifts.failure.value)

  watch(
    shopId,
    id => {
      void shifts.load(id)
      void holidays.load(id)
    },
    { immediate: true },
  )
  watch([shopId, month], () => void rows.load(shopId.value, month.value), { immediate: true })

  return {
    isManager,
    canChooseShop: !me.shopId,
    shopId,
    shops,
    shopName: computed(() => shops.value.find(({ id }) => id === shopId.value)?.name ?? ''),
    month,
    days,
    shifts: shifts.answer,
    rows: computed(() => (lacksShifts.value ? [] : (rows.answer.value ?? []))),
    holidayIds: computed(() => new Map(holidays.answer.value?.map(({ id, checkDate }) => [dayOf(checkDate), id]))),
    calendar: computed(() => ({
      today: today.value,
      holidays: new Set(holidays.answer.value?.map(({ checkDate }) => dayOf(checkDate))),
    })),
    loading: computed(() => parts.some(({ loading }) => loading.value)),
    failure: computed(() => parts.map(({ failure }) => failure.value).find(text => text) ?? ''),
    reload() {
      void shifts.load(shopId.value)
      void holidays.load(shopId.value)
      void rows.load(shopId.value, month.value)
    },
  }
}
