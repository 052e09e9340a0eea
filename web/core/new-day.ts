import { ref, shallowRef, watch } from 'vue'
import { onAppShow } from '@/runtime/app-events'
import { getNow, onServerTime } from './format/clock'
import { reportAllChanges } from './changes'
import { dayStart } from './format/dates'
import { isSameMonth, monthOf } from './format/month'

const second = 1000

/** A time on the current day. Changes when a new day has begun, which updates texts such as "本月". */
export const today = shallowRef(getNow())

/**
 * Returns the month that a page shows, which is `start` at first. If the page shows the current month when a new month begins, it changes
 * to the new month.
 */
export function useShownMonth(start = monthOf(today.value)) {
  const month = ref(start)
  watch(today, (now, before) => {
    const [current, previous] = [monthOf(now), monthOf(before)]
    if (!isSameMonth(current, previous) && isSameMonth(month.value, previous)) month.value = current
  })
  return month
}

/** Reloads all data on a new day, because many figures and lists are those of the current day or month. */
function checkDay() {
  const now = getNow()
  if (dayStart(now) === dayStart(today.value)) return
  today.value = now
  reportAllChanges()
}

/**
 * Starts to update `today` and to reload all data after midnight. Checks the time every few seconds and when the app returns to the
 * foreground, because long timers stop while a phone sleeps, and after each reply, because the phone's clock can be wrong by days.
 */
export function reloadAtMidnight() {
  today.value = getNow()
  setInterval(checkDay, 5 * second)
  onAppShow(checkDay)
  onServerTime(checkDay)
}
