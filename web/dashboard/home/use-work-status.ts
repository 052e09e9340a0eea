import { computed, watch, type Ref } from 'vue'
import { getAttendanceRecords } from '@/core/calls/attendance'
import { getNow } from '@/core/format/clock'
import { dayEnd, periodOf } from '@/core/format/dates'
import { isHeadOffice } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { showSideFailure } from '@/kit/requests/show-failure'
import { useLatest } from '@/kit/requests/use-latest'

/**
 * Returns whether the user is at work. `workStatus` is empty until it has loaded, and always for head office, which has no attendance
 * records.
 */
export function useWorkStatus(user: Ref<SignedInUser>) {
  const {
    answer: days,
    failure,
    loadUnlessRunning,
  } = useLatest(
    async (userIds: number, shopId: number) => {
      const now = getNow()
      const reply = await getAttendanceRecords({
        startTime: periodOf('day', now, -7).start,
        endTime: dayEnd(now),
        userIds,
        shopId,
        scheduled: true,
        calculated: false,
        pageNum: 1,
        pageSize: 20,
      })
      return contentOf(reply) ?? []
    },
    { of: 'attendance' },
  )
  watch(failure, showSideFailure)

  const workStatus = computed(() => {
    if (isHeadOffice(user.value.managerRole) || !days.value) return ''
    const isIn = days.value[0]?.attendanceRecords?.some(({ checkInTime, checkOutTime }) => checkInTime && !checkOutTime)
    return isIn ? '工作中' : '休息中'
  })

  async function loadWorkStatus() {
    const { id, shopId, managerRole } = user.value
    if (id && shopId && !isHeadOffice(managerRole)) await loadUnlessRunning(id, shopId)
  }

  return { workStatus, loadWorkStatus }
}
