import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { getNewFriendCount, getWechatSessions } from '@/core/calls/wechat'
import type { WechatSession } from '@/core/records/wechat'
import type { ShopWechat } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { router } from '@/core/services'
import type { SocketMessage } from '@/core/socket'
import type { Id, YesNo } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'
import { useRows } from '@/kit/cures/use-rows'
import { bus } from '@/runtime/bus'
import { onPageShow, usePageLife } from '@/runtime/page'
import type { ShopBarSelection } from '@/salon/shop-bar/start-selection'
import { useAccounts } from './use-accounts'
import { useScope } from './use-scope'

/** Messages come in bursts: one question answers them all. */
const settles = 200

const tellsOfMessage = ({ status = '', ext }: SocketMessage) =>
  ['SUCCESS', 'NORMAL'].includes(status) && !!ext?.optType && ext.optType !== 'SYNC'

/** The chats of a shop's service account, the latest on top, for as long as somebody looks at them. */
export function useInbox(isInFront: () => boolean) {
  const scope = useScope()
  const { accounts, account, chosenId, isOffline, load: loadAccounts, clear: forgetAccounts } = useAccounts()
  const bindStatus = ref<YesNo | null>(null)
  const pending = useLatest((shopId: Id, shopWechatId: Id | '') => getNewFriendCount({ shopId, shopWechatId }).then(contentOf))

  /** The account has refused to show its chats: the next try goes through the first one that is online. */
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
      // They stand over the chats: coming later, they would push them from under her finger.
      const requests = page.pageNum === 1 && countRequests()
      const asked = { ...scope.asked.value, bindStatus: bindStatus.value, shopWechatId: account.value?.id ?? '' as const }
      const reply = await getWechatSessions({ ...asked, ...page })
      await requests
      if (reply.code !== 'SUCCESS' && asked.shopWechatId === account.value?.id) hasRefused = true
      return reply
    },
    { pageSize: 10, of: 'wechatAccount' },
  )
  /** A chat may have moved up between two pages. */
  const sessions = computed(() => [...new Map(list.rows.value.map(row => [row.id, row])).values()])

  const countRequests = () => pending.load(scope.shopId.value, account.value?.id ?? '')

  const life = usePageLife()
  let timer: ReturnType<typeof setTimeout> | undefined
  const isAsking = () => ['loading', 'reloading', 'refreshing', 'loading-more'].includes(list.state.value)
  /** Whoever has come far down stays there. */
  function renew() {
    if (!isInFront() || life?.shown === false) return
    // What is on its way may have been read before this message came.
    if (isAsking()) return renewSoon()
    void (list.rows.value.length ? list.renew() : list.refresh())
  }
  function renewSoon() {
    clearTimeout(timer)
    timer = setTimeout(renew, settles)
  }
  const stops = [
    bus.on('socket-event', event => tellsOfMessage(event) && renewSoon()),
    bus.on('socket-open', renewSoon),
  ]
  onPageShow(() => list.state.value === 'loading' || renewSoon())
  watch(isInFront, renewSoon)
  onBeforeUnmount(() => {
    clearTimeout(timer)
    stops.forEach(stop => stop())
  })

  /** Somebody new was accepted or refused: she may have a chat now. */
  function requestsChanged() {
    void countRequests()
    renewSoon()
  }

  /** Through which account she looks; nobody answers a request of the one before in its name. */
  function lookThrough(id?: Id) {
    chosenId.value = id
    hasRefused = false
    pending.clear()
    return list.reload()
  }
  function chooseScope(now: ShopBarSelection) {
    const before = scope.shopId.value
    scope.choose(now)
    if (scope.shopId.value !== before) forgetAccounts()
    return lookThrough()
  }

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
    chooseScope, chooseAccount: ({ id }: ShopWechat) => lookThrough(id), requestsChanged, openChat,
  }
}
