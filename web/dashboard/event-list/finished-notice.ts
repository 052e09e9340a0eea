import { ref } from 'vue'
import { getAutoFinishCount } from '@/core/calls/actions'
import { dayStart } from '@/core/format/dates'
import { isRecord, parseJson } from '@/core/json'
import type { EventType } from '@/core/records/event'
import { db, metadata } from '@/core/services'

/** What is remembered of the notice about events that finished by themselves; a new day shows it again. */
interface Closed {
  flag: boolean
  timer: number
  completionTimes?: number
}

/** How many events the server has finished by itself, until she closes the notice for the day. */
export function useFinishedNotice(type: EventType) {
  const { mobile = '', merchantId } = metadata.getMuser()
  const key = `completion_${mobile}_${merchantId}_${type}`
  const today = () => dayStart(Date.now())
  const count = ref(0)
  const keep = (record: Closed) => db.setItem(key, JSON.stringify(record))

  function readKept() {
    const stored = db.getItem(key)
    const record = typeof stored === 'string' ? parseJson(stored) : stored
    return isRecord(record) ? (record as unknown as Closed) : undefined
  }

  return {
    count,
    async ask(query: { shopId?: number; adviserNos?: string; beauticianNos?: string }) {
      const reply = await getAutoFinishCount({ type, ...query }).catch(() => undefined)
      const found = (reply?.code === 'SUCCESS' && reply.content) || 0
      const kept = readKept()
      if (kept?.flag === false && kept.timer === today()) return
      // When nothing has come since, the last number still stands until she closes it.
      count.value = found || (kept?.flag && kept.completionTimes) || 0
      if (found) keep({ flag: true, timer: today(), completionTimes: found })
    },
    close() {
      count.value = 0
      keep({ flag: false, timer: today() })
    },
  }
}
