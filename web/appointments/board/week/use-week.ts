import { computed, onScopeDispose, watch, type Ref } from 'vue'
import { dayStart, periodOf } from '@/core/format/dates'
import type { StaffUser } from '@/core/records/staff'
import { message } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { readBook } from '../../day-book'
import { buildWeek } from './week-board'

const readWeek = (shopId: Id, start: EpochMs) => readBook(shopId, start, periodOf('week', start).end)

const refreshEvery = 300_000

interface Needs {
  shopId: Id | undefined
  staff: readonly StaffUser[]
  now: EpochMs
}

/** A shop's week; `start` is the midnight of its Monday. */
export function useWeek(props: Readonly<Needs>, start: Ref<EpochMs>) {
  const { answer, failure, load: ask } = useLatest(readWeek, { of: ['booking', 'shift'] })
  const load = () => (props.shopId ? ask(props.shopId, start.value) : undefined)
  watch([() => props.shopId, start], load)
  void load()
  watch(failure, text => text && answer.value && message.error(text))
  const timer = setInterval(load, refreshEvery)
  onScopeDispose(() => clearInterval(timer))

  // Whoever looks at this week goes on to the new one.
  const today = computed(() => dayStart(props.now))
  watch(today, (day, before) => {
    if (start.value === periodOf('week', before).start) start.value = periodOf('week', day).start
  })

  return {
    today,
    week: computed(() => buildWeek({
      start: start.value,
      now: today.value,
      staff: props.staff,
      ...(answer.value ?? { bookings: [], attendance: [], holidays: [] }),
    })),
    bookings: computed(() => answer.value?.bookings ?? []),
    isKnown: computed(() => !!answer.value),
    failure,
    load,
  }
}
