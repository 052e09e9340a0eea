import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getCrmMessages, updateCrmMessages } from '@/core/calls/push'
import type { SignedInUser } from '@/core/records/staff'
import type { ParamsOf } from '@/core/router/pages'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { useSave } from '@/kit/requests/use-save'
import { whileLoading } from '@/kit/requests/while-loading'
import { markRead, messageOpener } from '../sections/push/open-message'
import { groupByDay, withDays, type DatedMessage } from './by-day'
import { passes } from './filters'

/** An employee's notifications by day, with their filters and actions. */
export function useActivity(params: ParamsOf<'pushMore'>) {
  const user = shallowRef<SignedInUser>({})

  const { rows, state, failure, loadMore, refresh } = useRows(async page => {
    user.value = await metadata.getUser()
    const { no = '', shopId: ownShop } = user.value
    const { userNo = no, shopId } = params.userNo ? params : { userNo: no, shopId: ownShop }
    const whose = { userNo, ...(shopId && { shopId }) }
    const reply = await getCrmMessages({ ...whose, ...page, appDeviceType: 'wecom', isDeleted: 'N' })
    return { ...reply, content: withDays(reply.content ?? {}) }
  }, { pageSize: 50, of: 'message' })

  const filter = reactive({ module: 'ALL', isRead: 'N' })
  /** An opened notification stays in the list until the filters change or others are deleted. */
  const opened = ref(new Set<Id>())
  watch(filter, () => opened.value.clear())
  const shown = computed(() => rows.value.filter(news => opened.value.has(news.id) || passes(news, filter)))

  /** Opens the page of a notification. One without a page only counts as read. */
  async function open(news: DatedMessage) {
    const openPage = messageOpener(news, user.value)
    opened.value.add(news.id)
    if (!openPage) markRead(news)
    else if (!(await openPage())) opened.value.delete(news.id)
  }

  const { save: remove } = useSave(
    (ids: Id[]) => whileLoading(updateCrmMessages({ ids, status: 'DELETED' })),
    () => opened.value.clear(),
  )

  return {
    shown, failure, loadMore, refresh, filter, open, remove,
    leadsOn: (news: DatedMessage) => !!messageOpener(news, user.value),
    days: computed(() => groupByDay(shown.value)),
    /** While there are more pages, the search may still find something. */
    state: computed(() => (state.value === 'end' && !shown.value.length ? 'empty' : state.value)),
  }
}
