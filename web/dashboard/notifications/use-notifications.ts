import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { getCrmMessages, updateCrmMessages } from '../calls/push'
import type { SignedInUser } from '@/core/records/staff'
import type { ParamsOf } from '@/core/router/pages'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useRows } from '@/kit/requests/use-rows'
import { useSave } from '@/kit/requests/use-save'
import { whileSaving } from '@/kit/requests/while-loading'
import { groupByDay } from '../group-by-day'
import { markRead, messageOpener } from '../home/sections/push/open-message'
import { withDays, type DatedMessage } from './dated-message'
import { initialFilter, matchesFilter } from './filters'

export function useNotifications(params: ParamsOf<'pushMore'>) {
  const user = shallowRef<SignedInUser>({})

  const { rows, state, failure, loadMore, refresh } = useRows(
    async page => {
      user.value = await metadata.getUser()
      const { no = '', shopId: ownShop } = user.value
      const { userNo = no, shopId } = params.userNo ? params : { userNo: no, shopId: ownShop }
      const whose = { userNo, ...(shopId && { shopId }) }
      const reply = await getCrmMessages({ ...whose, ...page, appDeviceType: 'wecom', isDeleted: 'N' })
      return { ...reply, content: withDays(reply.content ?? {}) }
    },
    { pageSize: 50, of: 'message' },
  )

  const filter = reactive({ ...initialFilter })
  /**
   * Ids of the notifications that the user has opened. They stay in the list until the filter changes, although they are no longer unread.
   */
  const opened = ref(new Set<Id>())
  watch(filter, () => opened.value.clear())
  const shown = computed(() => rows.value.filter(news => opened.value.has(news.id) || matchesFilter(news, filter)))

  async function open(news: DatedMessage) {
    const openPage = messageOpener(news, user.value)
    opened.value.add(news.id)
    if (!openPage) markRead(news)
    else if (!(await openPage())) opened.value.delete(news.id)
  }

  const { save: remove } = useSave(
    (ids: Id[]) => whileSaving(updateCrmMessages({ ids, status: 'DELETED' })),
    () => opened.value.clear(),
  )

  return {
    shown,
    failure,
    loadMore,
    refresh,
    filter,
    open,
    remove,
    hasPage: (news: DatedMessage) => !!messageOpener(news, user.value),
    days: computed(() => groupByDay(shown.value, ({ day }) => day).reverse()),
    /** Shows the list as empty only after all pages have loaded, because later pages can contain matching notifications. */
    state: computed(() => (state.value === 'end' && !shown.value.length ? 'empty' : state.value)),
  }
}
