import { shallowRef, watch } from 'vue'
import type { CustomerAction } from '@/core/records/action'

/** Actions by day, or by customer and day. */
export type ActionsByDay = ReadonlyMap<string, readonly CustomerAction[]>

/** What has changed on a day: a to-do was finished, or one was added to other to-dos ("more") or to an empty day ("first"). */
export type DayChange = 'finished' | 'more' | 'first'

function findChange(before: readonly CustomerAction[], now: readonly CustomerAction[]): DayChange | undefined {
  const open = new Set(before.filter(({ actionStatus }) => actionStatus === 'UNFINISHED').map(({ id }) => id))
  if (now.some(({ id, actionStatus }) => actionStatus === 'FINISHED' && open.has(id))) return 'finished'
  if (now.length > before.length) return before.length ? 'more' : 'first'
}

export function findChanges(before: ActionsByDay, now: ActionsByDay): Map<string, DayChange> {
  const changes = new Map<string, DayChange>()
  for (const [day, actions] of now) {
    const change = findChange(before.get(day) ?? [], actions)
    if (change) changes.set(day, change)
  }
  return changes
}

/** Milliseconds for which a changed day is highlighted. */
const highlightTime = 2000

/**
 * Returns a ref with a map of the days that have new or newly finished actions since the previous load, for highlighting. While data of
 * another customer or period is loading, `answer` has to return `undefined`, so that the new data isn't compared with the old. While a
 * panel covers the days (`isCovered`), the map doesn't change; afterwards, it contains all changes since the panel was opened.
 */
export function useDayChanges<Answer>(
  answer: () => Answer | undefined,
  daysOf: (answer: Answer) => ActionsByDay,
  isCovered: () => boolean,
) {
  const changes = shallowRef(new Map<string, DayChange>())
  let timer: ReturnType<typeof setTimeout> | undefined
  function setChanges(found: Map<string, DayChange>) {
    // Assigns a new value only if necessary, because this renders all visible cells.
    if (found.size || changes.value.size) changes.value = found
  }
  /** The latest data that was shown while no panel covered the days. New data is compared with it. */
  let seen: Answer | undefined
  watch([answer, isCovered] as const, ([now, covered]) => {
    if (now && covered) return
    clearTimeout(timer)
    setChanges(now && seen ? findChanges(daysOf(seen), daysOf(now)) : new Map())
    seen = now
    timer = setTimeout(() => setChanges(new Map()), highlightTime)
  })
  return changes
}
