import { computed } from 'vue'
import { getWechatUnreadCount } from '@/core/calls/figures'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'

export function useUnread() {
  const { answer, load } = useLatest(
    async (shopId: Id) => {
      const { no } = metadata.getMuser()
      return contentOf(await getWechatUnreadCount({ shopId, no, userNos: no })) ?? 0
    },
    { of: ['chat', 'contact', 'wechatAccount'], shops: shopId => shopId },
  )
  return { unread: computed(() => answer.value ?? 0), loadUnread: load }
}
