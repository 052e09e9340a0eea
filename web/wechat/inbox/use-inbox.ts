import { ref, watch } from 'vue'
import { getNewFriendCount, getWechatSessions } from '../calls/wechat'
import type { WechatSession } from '@/core/records/wechat'
import type { ShopWechat } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { router } from '@/core/services'
import type { Id, YesNo } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useRows } from '@/kit/requests/use-rows'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { useAccounts } from './use-accounts'
import { useScope } from './use-scope'

/** Loads the chats of a shop's service account, latest first. `openedShopId` returns the shop that the home page shows. */
export function useInbox(openedShopId: () => Id | undefined) {
  const scope = useScope(openedShopId)
  const { accounts, account, chosenId, isOffline, load: loadAccounts, clear: clearAccounts } = useAccounts()
  const bindStatus = ref<YesNo | null>(null)
  const pending = useLatest((shopId: Id, shopWechatId: Id | '') => getNewFriendCount({ shopId, shopWechatId }).then(contentOf))

  /** Whether the server has rejected the selected account. If it has, the first account that is online is used. */
  let wasRejected = false

  const list = useRows<WechatSession>(
    async page => {
      await scope.start()
      const { shopId } = scope.query.value
      const isMore = list.state.value === 'loading-more'
      if (!isMore) {
        if (wasRejected) chosenId.value = undefined
        wasRejected = false
        await loadAccounts(shopId)
      }
      // Waits for the number of friend requests, because they are shown above the chats and would move them later.
      const requests = isMore || loadRequestCount()
      const query = { ...scope.query.value, bindStatus: bindStatus.value, shopWechatId: account.value?.id ?? ('' as const) }
      const reply = await getWechatSessions({ ...query, ...page })
      await requests
      if (reply.code !== 'SUCCESS' && query.shopWechatId === account.value?.id) {
        wasRejected = true
        // The rows can belong to an account that a colleague has just deleted. Removes them and loads the list again.
        if (list.rows.value.length) {
          list.rows.value = []
          void list.load()
        }
      }
      return reply
    },
    { pageSize: 10, of: ['chat', 'contact', 'customer', 'wechatAccount'], shops: () => scope.shopId.value },
  )
  const loadRequestCount = () => pending.load(scope.query.value.shopId, account.value?.id ?? '')

  function selectAccount(id?: Id) {
    chosenId.value = id
    wasRejected = false
    pending.clear()
    return list.load()
  }
  function chooseScope(chosen: ShopBarSelection) {
    const before = scope.shopId.value
    scope.changeSelection(chosen)
    if (scope.shopId.value !== before) clearAccounts()
    return selectAccount()
  }

  watch(openedShopId, id => {
    const selection = id && scope.selection.value && id !== scope.shopId.value && scope.initialSelection(id)
    if (selection) void chooseScope(selection)
  })

  function openChat(session: WechatSession) {
    const { id, shopId, wechatId, shopWechatId, nickName, remark, smallHeadImgUrl, customerWechatId, customerId, customer } = session
    const through = accounts.value.find(each => each.id === shopWechatId) ?? account.value
    return router.push({
      name: 'wechatDetail',
      params: {
        sessionId: id,
        shopId,
        wechatId,
        shopWechatId,
        nickName,
        remark,
        smallHeadImgUrl,
        customerWechatId,
        name: customer?.name,
        ...(customerId && { customerId }),
        appId: through?.appId,
        userWechatId: through?.wechatId,
        wechatName: through?.nickName,
        currentShopWechatId: through?.id,
        userWechatHeadImgUrl: through?.smallHeadImgUrl,
      },
    })
  }

  return {
    scope,
    accounts,
    account,
    isOffline,
    bindStatus,
    pending: pending.answer,
    list,
    chooseScope,
    chooseAccount: ({ id }: ShopWechat) => selectAccount(id),
    openChat,
  }
}
