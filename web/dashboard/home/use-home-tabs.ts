import { computed, onBeforeUnmount, ref } from 'vue'
import { onChange } from '@/core/changes'
import { can } from '@/core/metadata/permissions'
import { metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { partOnDemand } from '@/kit/layer/part-on-demand'
import { bus } from '@/runtime/bus'
import { canChatWithCustomers, useShopWechat } from '@/salon/service-accounts/use-shop-wechat'
import { onRefresh } from './sections/refresh'
import type { HomeTab } from './home-tab-bar.vue'
import { useUnread } from './use-unread'

declare module '@/runtime/bus' {
  interface BusEvents {
    changeWechatShop: Id
  }
}

/** Returns the tabs of the home page, and the shop whose chats are shown. Only users who can chat with customers have the chat tab. */
export function useHomeTabs() {
  const active = ref('home')
  const shopId = ref<Id | undefined>(metadata.getMuser().shopId || undefined)
  const { loaded, loadWechat } = useShopWechat({ shopId: () => shopId.value })
  const { unread, loadUnread } = useUnread()

  /** The tabs of the home page. Empty if the user has no chat tab, because a single tab needs no bar. */
  const tabs = computed<HomeTab[]>(() =>
    canChatWithCustomers()
      ? [
          { no: 'home', name: '首页', icon: 'home' },
          { no: 'wechat', name: '私域消息', icon: 'brand-wechat', count: unread.value },
        ]
      : [],
  )

  async function loadCounts() {
    const { shop = [] } = await metadata.get(['shop'])
    shopId.value ||= shop.find(({ status = 'NORMAL' }) => status === 'NORMAL')?.id
    if (can('chatOnWechat') && shopId.value) void loadUnread(shopId.value)
    await loadWechat()
  }

  function setShop(id?: Id) {
    if (!id) return
    shopId.value = id
    void loadUnread(id)
  }
  onBeforeUnmount(bus.on('changeWechatShop', setShop))
  const loadChatTab = () => void (loaded.loadWechatConfig || loadCounts().catch(() => undefined))
  onRefresh('update', loadChatTab)
  onChange('wechatAccount', loadChatTab)
  loadChatTab()

  return { active, chat: partOnDemand(router.pageLoader('wechatIndex')), tabs, shopId, setShop }
}
