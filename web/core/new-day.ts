import { shallowRef } from 'vue'
import { getNow } from './format/clock'
import { reportAllChanges } from './changes'
import { dayStart } from './format/dates'

const minute = 60_000

/** A time of the current day, for texts such as "本月". It changes after midnight. */
export const today = shallowRef(getNow())

/**
 * Reloads all data after midnight, because many figures and lists are those of the current day or month. Checks the time
 * each minute, because long timers stop while a phone sleeps.
 */
export function reloadAtMidnight() {
  today.value = getNow()
  setInterval(() => {
    const now = getNow()
    if (dayStart(now) === dayStart(today.value)) return
    today.value = now
    reportAllChanges()
  }, minute)
}
