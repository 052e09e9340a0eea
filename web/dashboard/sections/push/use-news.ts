import { computed, watch } from 'vue'
import { getCrmMessages } from '@/core/calls/push'
import { daysAgo } from '@/core/format/dates'
import type { SignedInUser } from '@/core/records/staff'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { onRefresh } from '../refresh'

export interface NewsProps {
  user: SignedInUser
  /** 0 for all shops. */
  shopId: Id
}

/** The user's newest unread notifications, and the number of all unread ones. */
export function useNews(props: NewsProps) {
  const { answer, failure, loading, refresh } = useLatest(async (userNo: string, shopId: Id) => {
    const reply = await getCrmMessages({
      userNo,
      ...(shopId > 0 && { shopId }),
      pageNum: 1,
      pageSize: 3,
      appDeviceType: 'wecom',
      isRead: 'N',
    })
    return { days: contentOf(reply) ?? {}, count: reply.count ?? 0 }
  }, { of: ['message', 'log'] })

  const ask = () => (props.user.no ? refresh(props.user.no, props.shopId) : undefined)
  watch([() => props.user.no, () => props.shopId], ask, { immediate: true })
  onRefresh('updatePush', ask)

  const messages = computed(() => Object.values(answer.value?.days ?? {}).flat())

  /** Old news isn't worth a place on the home page: it shows what is of the last three days. */
  const isVisible = computed(() => {
    if (!answer.value) return !!failure.value
    return Object.keys(answer.value.days).some(day => [0, 1, 2].includes(daysAgo(day, metadata.getTs())))
  })

  const isPending = computed(() => loading.value && !answer.value)
  /** Who hasn't heard otherwise takes it that there is some. */
  const hasNews = computed(() => !answer.value || isVisible.value)

  return { messages, total: computed(() => answer.value?.count ?? 0), failure, ask, isPending, isVisible, hasNews }
}
