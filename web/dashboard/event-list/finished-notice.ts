import { computed, ref } from 'vue'
import { getAutoFinishCount } from '@/core/calls/actions'
import { dayStart } from '@/core/format/dates'
import { isRecord, parseJson } from '@/core/json'
import type { EventType } from '@/core/records/event'
import { contentOf } from '@/core/request/content-of'
import { db, metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'

/** Whether the notice was closed on a day. The names are those of stored records. */
interface StoredNotice {
  flag: boolean
  timer: number
  completionTimes?: number
}

/** How many events the server has finished by itself. The user can close the notice for the rest of the day. */
export function useFinishedNotice(type: EventType, scope: Omit<Parameters<typeof getAutoFinishCount>[0], 'type'>) {
  const { mobile = '', merchantId } = metadata.getMuser()
  const key = `completion_${mobile}_${merchantId}_${type}`
  const store = (notice: StoredNotice) => db.setItem(key, JSON.stringify(notice))

  /** Returns today's record. Older ones don't count. */
  function readStored() {
    const stored = db.getItem(key)
    const notice = typeof stored === 'string' ? parseJson(stored) : stored
    if (isRecord(notice) && notice.timer === dayStart(Date.now())) return notice as unknown as StoredNotice
  }

  const isClosed = ref(readStored()?.flag === false)
  const { answer, load } = useLatest(async () => {
    const count = contentOf(await getAutoFinishCount({ type, ...scope })) ?? 0
    if (count && !isClosed.value) store({ flag: true, timer: dayStart(Date.now()), completionTimes: count })
    // The server counts an event only once: until the notice is closed, the last number still applies.
    return count || readStored()?.completionTimes || 0
  }, { of: 'event' })

  return {
    load,
    count: computed(() => (isClosed.value ? 0 : (answer.value ?? 0))),
    close() {
      isClosed.value = true
      store({ flag: false, timer: dayStart(Date.now()) })
    },
  }
}
