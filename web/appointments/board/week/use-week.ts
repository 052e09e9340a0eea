import { computed, onScopeDispose, watch, type Ref } from 'vue'
import { dayStart, periodOf } from '@/core/format/dates'
import type { StaffUser } from '@/core/records/staff'
import { message } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { useDayBook } from '../../day-book'
import { buildWeek } from './week-board'

const refreshEvery = 300_000

interface Needs {
  shopId: Id | undefined
  staff: readonly StaffUser[]
  now: EpochMs
}

/** Loads a shop's bookings of a week, and regularly loads them again. `start` is midnight on Monday. */
export function useWeek(props: Readonly<Needs>, start: Ref<EpochMs>) {
  const { book, failure, load: loadBook } = useDayBook(() => ({}))
  const load = () =>
    props.shopId ? loadBook({ shopId: props.shopId, startTime: start.value, endTime: periodOf('week', start.value).end }) : undefined
  watch([() => props.shopId, start], load)
  void load()
  watch(failure, text => text && book.value && message.error(text))
  const timer = setInterval(load, refreshEvery)
  onScopeDispose(() => clearInterval(timer))

  const today = computed(() => dayStart(props.now))
  watch(today, (day, before) => {
    if (start.value === periodOf('week', before).start) start.value = periodOf('week', day).start
  })

  return {
    today,
    week: computed(() =>
      buildWeek({
        start: start.value,
        now: today.value,
        staff: props.staff,
        ...(book.value ?? { bookings: [], attendance: [], holidays: [] }),
      }),
    ),
    bookings: computed(() => book.value?.bookings ?? []),
    isKnown: computed(() => !!book.value),
    failure,
    load,
  }
}
