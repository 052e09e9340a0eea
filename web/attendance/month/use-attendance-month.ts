import { computed, ref, watch } from 'vue'
import { addAttendanceRecord, bindAttendanceDevice, getAttendanceRecords, updateAttendanceRecord } from '@/core/calls/attendance'
import { dayStart } from '@/core/format/dates'
import { isSameMonth, monthOf, monthPeriod, monthText } from '@/core/format/month'
import { findUser } from '@/core/metadata/find-user'
import { isAdviser, isHeadOffice, isShopOwner } from '@/core/metadata/roles'
import { today as currentTime } from '@/core/new-day'
import type { StaffAttendance } from '@/core/records/attendance'
import { contentOf } from '@/core/request/content-of'
import type { ParamsOf } from '@/core/router/pages'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import { dayOf, type Day } from '@/kit/date-picker/calendar'
import { loadHolidayTimes } from '@/salon/booking/holidays'
import type { AttendanceDay } from '../day-marks/marks'
import { ownPlannedShop } from '../shops'

const linkedDeviceOf = (attendance?: StaffAttendance) => attendance?.appCheckSn || attendance?.userMpOpenId || ''

/** Loads an employee's attendance in a month, by default the user's own in the current month. Changing `month` loads another one. */
export function useAttendanceMonth({ userId, shopId, startTime }: ParamsOf<'attendanceNote'>) {
  const me = metadata.getMuser()
  const employeeId = userId ?? me.id ?? 0
  const isOwn = employeeId === me.id
  const shop = shopId ?? ownPlannedShop()

  const today = computed(() => dayOf(currentTime.value))
  const month = ref(monthOf(startTime ?? today.value))
  const chosen = ref<Day>('')

  async function loadAttendance(from: Day, userIds: Id): Promise<StaffAttendance> {
    const period = monthPeriod(monthOf(from))
    const reply = await getAttendanceRecords({
      startTime: period.start,
      endTime: period.end,
      userIds,
      shopId: shop,
      scheduled: true,
      calculated: false,
      pageNum: 1,
      pageSize: 20,
    })
    return contentOf(reply)[0] ?? {}
  }
  const { answer, failure, loading, load } = useLatest(loadAttendance, { of: ['attendance', 'shift'] })
  const holidays = useLatest(loadHolidayTimes, { of: 'shift' })
  if (shop !== undefined) void holidays.load(shop)

  const firstDay = (): Day => monthText(month.value, 'YYYY/MM/DD')
  const reload = () => load(firstDay(), employeeId)
  watch(
    month,
    () => {
      const isCurrent = isSameMonth(month.value, monthOf(today.value))
      chosen.value = isCurrent ? today.value : firstDay()
      void reload()
    },
    { immediate: true },
  )
  // If the app was open past midnight, selects the new day (with its month), because the user can only check in on the selected day.
  watch(today, (now, before) => {
    if (chosen.value === before) month.value = monthOf(now)
  })

  const calendar = computed(() => ({ today: today.value, holidays: new Set(holidays.answer.value?.map(dayOf)) }))
  const schedules = computed(() => new Map(answer.value?.shiftSchedules?.map(each => [dayOf(each.shiftDate), each])))
  const records = computed(() => new Map(answer.value?.attendanceRecords?.map(each => [dayOf(each.checkDate ?? 0), each])))
  const attendanceOn = (day: Day): AttendanceDay => ({ day, schedule: schedules.value.get(day), record: records.value.get(day) })
  const chosenDay = computed(() => attendanceOn(chosen.value))

  const employeeName = computed(() => findUser(employeeId)?.name ?? answer.value?.userName ?? '')

  /** Saves a remark with the latest record of the day or, if its month is no longer displayed, with the record in `opened`. */
  const { save: saveRemark } = useSave((opened: AttendanceDay, remark: string) => {
    const { day } = opened
    const { record, schedule } = records.value.has(day) ? attendanceOn(day) : opened
    if (!record?.id) return addAttendanceRecord({ remark, checkDate: dayStart(day) })
    const { id, shiftId, checkInTime, checkOutTime } = record
    return updateAttendanceRecord({ shiftId, checkInTime, checkOutTime, shift: schedule?.shift ?? undefined, remark }, id)
  })

  const linkedDevice = computed(() => linkedDeviceOf(answer.value))

  /**
   * Unlinks the device with which the employee checks in. If the employee has linked another device meanwhile, rejects with a message for
   * the user.
   */
  async function unlinkDevice(device: string) {
    const current = linkedDeviceOf(await loadAttendance(firstDay(), employeeId))
    if (current && current !== device) throw { message: '该员工已绑定新的打卡设备，请核对后再解绑' }
    return bindAttendanceDevice({ appCheckSn: '', crmSn: '' }, employeeId)
  }

  return {
    isOwn,
    title: computed(() => (userId && employeeName.value ? `${employeeName.value}的考勤记录` : '考勤记录')),
    month,
    chosen,
    chosenDay,
    calendar,
    attendanceOn,
    failure,
    isFirstLoad: computed(() => loading.value && !answer.value),
    reload,
    saveRemark,
    canCheckIn: computed(() => {
      const { day, record } = chosenDay.value
      const isKnown = !!answer.value || !!failure.value
      return isOwn && isKnown && day === today.value && !(record?.checkInTime && record.checkOutTime)
    }),
    canOpenRoster: isAdviser(me.managerRole) && !!me.groupNo,
    canUnlink: computed(
      () =>
        !!userId && !!linkedDevice.value && (isShopOwner(me.managerRole) || (isHeadOffice(me.managerRole) && me.initRoleCode === 'ROOT')),
    ),
    linkedDevice,
    unlinkDevice,
  }
}
