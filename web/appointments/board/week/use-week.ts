import { computed, onScopeDispose, watch, type Ref } from 'vue'
import { getAttendanceRecords } from '@/core/calls/attendance'
import { getReservationList } from '@/core/calls/reservations'
import { periodOf } from '@/core/format/dates'
import type { StaffUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { message, metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { readHolidays } from '../../day-book'
import { buildWeek } from './week-board'

async function readWeek(shopId: Id, startTime: EpochMs) {
  const { end: endTime } = periodOf('week', startTime)
  const [reservations, attendance, holidays] = await Promise.all([
    getReservationList({ startTime, endTime, shopId }).then(contentOf),
    getAttendanceRecords({
      startTime, endTime, shopId, calculated: false, scheduled: true, pageNum: 1, pageSize: 0, isAllUsers: 'Y',
    }).then(contentOf),
    readHolidays(shopId),
  ])
  return { reservations: reservations ?? [], attendance: attendance ?? [], holidays }
}

const refreshEvery = 300_000

/** A shop's week; `start` is the midnight of its Monday. */
export function useWeek(shopId: Ref<Id | undefined>, start: Ref<EpochMs>, staff: Ref<readonly StaffUser[]>) {
  const { answer, failure, load: ask } = useLatest(readWeek)
  const load = () => (shopId.value ? ask(shopId.value, start.value) : undefined)
  watch([shopId, start], load, { immediate: true })
  watch(failure, text => text && answer.value && message.error(text))
  const timer = setInterval(load, refreshEvery)
  onScopeDispose(() => clearInterval(timer))

  return {
    week: computed(() => buildWeek({
      start: start.value,
      now: metadata.getTs(),
      staff: staff.value,
      ...(answer.value ?? { reservations: [], attendance: [], holidays: [] }),
    })),
    reservations: computed(() => answer.value?.reservations ?? []),
    isKnown: computed(() => !!answer.value),
    failure,
    load,
  }
}
