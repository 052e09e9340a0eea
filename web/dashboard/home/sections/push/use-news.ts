import { computed, watch } from 'vue'
import { getCrmMessages } from '../../../calls/push'
import { getNow } from '@/core/format/clock'
import { daysAgo } from '@/core/format/dates'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { withDays } from '../../../notifications/dated-message'
import { onRefresh } from '../refresh'

export interface NewsProps {
  user: SignedInUser
  /** Shop whose notifications are shown. By default those of all shops. */
  shopId?: Id
}

/** Loads the user's newest unread notifications, and the number of all unread ones. */
export function useNews(props: NewsProps) {
  const { answer, failure, loading, loadUnlessRunning } = useLatest(
    async (userNo: string, shopId?: Id) => {
      const reply = await getCrmMessages({
        userNo,
        ...(shopId && { shopId }),
        pageNum: 1,
        pageSize: 3,
        appDeviceType: 'wecom',
        isRead: 'N',
      })
      return { messages: withDays(contentOf(reply)), count: reply.count ?? 0 }
    },
    { of: ['message', 'log', 'approval'] },
  )

  const reload = () => (props.user.no ? loadUnlessRunning(props.user.no, props.shopId) : undefined)
  watch([() => props.user.no, () => props.shopId], reload, { immediate: true })
  onRefresh('updatePush', reload)

  const messages = computed(() => answer.value?.messages ?? [])

  const isVisible = computed(() => {
    if (!answer.value) return !!failure.value
    return messages.value.some(({ day }) => [0, 1, 2].includes(daysAgo(day, getNow())))
  })

  const isPending = computed(() => loading.value && !answer.value)
  const hasNews = computed(() => !answer.value || isVisible.value)

  return { messages, total: computed(() => answer.value?.count ?? 0), failure, reload, isPending, isVisible, hasNews }
}
