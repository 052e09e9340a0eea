import { computed, ref, watch } from 'vue'
import { getNewFriendCount, getWechatSessions } from '@/core/calls/wechat'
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

/** The chats of a shop's service account, latest first. Follows the shop that the page was opened for. */
export function useInbox(openedShopId: () => Id | undefined) {
  const scope = useScope(openedShopId)
  const { accounts, account, chosenId, isOffline, load: loadAccounts, clear: forgetAccounts } = useAccounts()
  const bindStatus = ref<YesNo | null>(null)
  const pending = useLatest((shopId: Id, shopWechatId: Id | '') => getNewFriendCount({ shopId, shopWechatId }).then(contentOf))

  /** Whether the server has refused the account. The next request then uses the first account that is online. */
  let hasRefused = false

  const list = useRows<WechatSession>(
    async page => {
      await scope.start()
      const { shopId } = scope.asked.value
      if (page.pageNum === 1) {
        if (hasRefused) chosenId.value = undefined
        hasRefused = false
        await loadAccounts(shopId)
      }
      // Shown above the chats. If they came later, they would move the chats.
      const requests = page.pageNum === 1 && countRequests()
      const asked = { ...scope.asked.value, bindStatus: bindStatus.value, shopWechatId: account.value?.id ?? '' as const }
      const reply = await getWechatSessions({ ...asked, ...page })
      await requests
      if (reply.code !== 'SUCCESS' && asked.shopWechatId === account.value?.id) hasRefused = true
      return reply
    },
    { pageSize: 10, of: ['chat', 'contact', 'customer', 'wechatAccount'] },
  )
  /** A chat may have moved up between two pages. */
  const sessions = computed(() => [...new Map(list.rows.value.map(row => [row.id, row])).values()])

  const countRequests = () => pending.load(scope.shopId.value, account.value?.id ?? '')

  /** Selects an account, by default the first one. The friend requests of the previous account disappear at once. */
  function selectAccount(id?: Id) {
    chosenId.value = id
    hasRefused = false
    pending.clear()
    return list.reload()
  }
  function chooseScope(now: ShopBarSelection) {
    const before = scope.shopId.value
    scope.choose(now)
    if (scope.shopId.value !== before) forgetAccounts()
    return selectAccount()
  }

  watch(openedShopId, id => {
    const selection = id && scope.selection.value && id !== scope.shopId.value && scope.selectionOf(id)
    if (selection) void chooseScope(selection)
  })

  function openChat(session: WechatSession) {
    const { id, shopId, wechatId, shopWechatId, nickName, remark, smallHeadImgUrl, customerWechatId, customerId, customer } = session
    const through = accounts.value.find(each => each.id === shopWechatId) ?? account.value
    return router.push({
      name: 'wechatDetail',
      params: {
        sessionId: id, shopId, wechatId, shopWechatId, nickName, remark, smallHeadImgUrl, customerWechatId, name: customer?.name,
        ...(customerId && { customerId }),
        appId: through?.appId, userWechatId: through?.wechatId, wechatName: through?.nickName,
        currentShopWechatId: through?.id, userWechatHeadImgUrl: through?.smallHeadImgUrl,
      },
    })
  }

  return {
    scope, accounts, account, isOffline, bindStatus, pending: pending.answer, list, sessions,
    chooseScope, chooseAccount: ({ id }: ShopWechat) => selectAccount(id), openChat,
  }
}
