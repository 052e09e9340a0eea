import { onBeforeUnmount, ref } from 'vue'
import { getWechatUnreadCount } from '@/core/calls/wechat'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { told } from '@/kit/cures/told'
import { bus } from '@/runtime/bus'

/** Events come in bursts: one question answers them all. */
const settles = 50

/** How many chat messages the person hasn't read. It is counted anew when somebody else writes one. */
export function useUnread(shopId: () => Id) {
  const unread = ref(0)
  let timer: ReturnType<typeof setTimeout> | undefined

  async function count() {
    const { no } = metadata.getMuser()
    const counted = await told(getWechatUnreadCount({ shopId: shopId(), no, userNos: no }).then(contentOf))
    if (counted !== undefined) unread.value = counted ?? 0
  }

  function countSoon() {
    clearTimeout(timer)
    timer = setTimeout(count, settles)
  }

  const stop = bus.on('socket-event', ({ ext }) => {
    if (ext?.createUser?.id !== metadata.getMuser().id) countSoon()
  })
  onBeforeUnmount(() => {
    clearTimeout(timer)
    stop()
  })

  return { unread, countSoon }
}
