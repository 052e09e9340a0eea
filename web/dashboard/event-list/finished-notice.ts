import { computed, ref } from 'vue'
import { getAutoFinishCount } from '@/core/calls/actions'
import { getNow } from '@/core/format/clock'
import { dayStart } from '@/core/format/dates'
import { isRecord, parseJson } from '@/core/json'
import type { EventType } from '@/core/records/event'
import { contentOf } from '@/core/request/content-of'
import { db, metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'

/** The notice as it is stored on the phone. `flag` is `false` if the user has closed it, `timer` is the start of its day. */
interface StoredNotice {
  flag: boolean
  timer: number
  completionTimes?: number
}

/**
 * The notice about how many events the server has finished automatically today. If the user closes the notice, it is hidden for the rest of
 * the day.
 */
export function useFinishedNotice(type: EventType, scope: Omit<Parameters<typeof getAutoFinishCount>[0], 'type'>) {
  const { mobile = '', merchantId } = metadata.getMuser()
  // The key contains the employees, because the number only includes the events of those who are chosen.
  const key = ['completion', mobile, merchantId, type, scope.shopId, scope.adviserNos, scope.beauticianNos].join('_')
  const store = (notice: StoredNotice) => db.setItem(key, JSON.stringify(notice))

  function readTodaysNotice(): StoredNotice | undefined {
    const stored = db.getItem(key)
    const notice = typeof stored === 'string' ? parseJson(stored) : stored
    if (isRecord(notice) && notice.timer === dayStart(getNow())) return notice as unknown as StoredNotice
  }

  const isClosed = ref(readTodaysNotice()?.flag === false)
  const { answer, load } = useLatest(
    async () => {
      const count = contentOf(await getAutoFinishCount({ type, ...scope })) ?? 0
      if (count && !isClosed.value) store({ flag: true, timer: dayStart(getNow()), completionTimes: count })
      // The server may return the number only once a day, and then 0. The notice then shows the stored number until the user closes it.
      return count || readTodaysNotice()?.completionTimes || 0
    },
    { of: 'event', shops: () => scope.shopId },
  )

  return {
    load,
    count: computed(() => (isClosed.value ? 0 : (answer.value ?? 0))),
    close() {
      isClosed.value = true
      store({ flag: false, timer: dayStart(getNow()) })
    },
  }
}
