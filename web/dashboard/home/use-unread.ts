import { computed, onBeforeUnmount } from 'vue'
import { getWechatUnreadCount } from '@/core/calls/figures'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { bus } from '@/runtime/bus'

/** Events come in bursts, which cause one request. */
const settles = 50

/** The number of unread chat messages. Counted again after each message of another person. */
export function useUnread(shopId: () => Id) {
  const { answer, load } = useLatest(async (shopId: Id, no?: string): Promise<number | undefined> => {
    const counted = await getWechatUnreadCount({ shopId, no, userNos: no }).then(contentOf).catch(() => undefined)
    return counted === undefined ? answer.value : (counted ?? 0)
  })
  let timer: ReturnType<typeof setTimeout> | undefined

  function countSoon() {
    clearTimeout(timer)
    timer = setTimeout(() => load(shopId(), metadata.getMuser().no), settles)
  }

  const stop = bus.on('socket-event', ({ ext }) => {
    if (ext?.createUser?.id !== metadata.getMuser().id) countSoon()
  })
  onBeforeUnmount(() => {
    clearTimeout(timer)
    stop()
  })

  return { unread: computed(() => answer.value ?? 0), countSoon }
}
