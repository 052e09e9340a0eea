import { computed, onBeforeUnmount, ref, watch } from 'vue'
import { getNewFriendCount, getWechatSessions } from '@/core/calls/wechat'
import type { ShopWechat, WechatSession } from '@/core/records/wechat'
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
  const { accounts, account, chosenId, isOffline, load: loadAccounts } = useAccounts()
  const bindStatus = ref<YesNo | null>(null)
  const pending = useLatest((shopId: Id, shopWechatId: Id | '') => getNewFriendCount({ shopId, shopWechatId }).then(contentOf))

  const list = useRows<WechatSession>(
    async page => {
      await scope.start()
      const { shopId } = scope.asked.value
      if (page.pageNum === 1) {
        await loadAccounts(shopId)
        countRequests()
      }
      const asked = { ...scope.asked.value, bindStatus: bindStatus.value, shopWechatId: account.value?.id ?? '' as const }
      const reply = await getWechatSessions({ ...asked, ...page })
      // The next try goes through the first account that is online.
      if (reply.code !== 'SUCCESS') chosenId.value = undefined
      return reply
    },
    { pageSize: 10 },
  )
  /** A chat may have moved up between two pages. */
  const sessions = computed(() => [...new Map(list.rows.value.map(row => [row.id, row])).values()])

  function countRequests() {
    void pending.load(scope.shopId.value, account.value?.id ?? '')
  }

  const life = usePageLife()
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Whoever has come far down stays there. */
  function renew() {
    if (!isInFront() || life?.shown === false || ['idle', 'loading', 'reloading'].includes(list.state.value)) return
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
  onPageShow(renewSoon)
  watch(isInFront, renewSoon)
  onBeforeUnmount(() => {
    clearTimeout(timer)
    stops.forEach(stop => stop())
  })

  function chooseScope(now: ShopBarSelection) {
    scope.choose(now)
    chosenId.value = undefined
    return list.reload()
  }
  function chooseAccount({ id }: ShopWechat) {
    chosenId.value = id
    return list.reload()
  }

  function openChat(session: WechatSession) {
    const { id, shopId, wechatId, shopWechatId, nickName, remark, smallHeadImgUrl, customerWechatId, customerId, customer } = session
    return router.push({
      name: 'wechatDetail',
      params: {
        sessionId: id, shopId, wechatId, shopWechatId, nickName, remark, smallHeadImgUrl, customerWechatId, name: customer?.name,
        ...(customerId && { customerId }),
        appId: account.value?.appId, userWechatId: account.value?.wechatId, wechatName: account.value?.nickName,
        currentShopWechatId: account.value?.id, userWechatHeadImgUrl: account.value?.smallHeadImgUrl,
      },
    })
  }

  return {
    scope, accounts, account, isOffline, bindStatus, pending: pending.answer, countRequests,
    list, sessions, chooseScope, chooseAccount, openChat,
  }
}
