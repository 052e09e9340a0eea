import { computed, onBeforeUnmount, ref } from 'vue'
import { metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { partOnDemand } from '@/kit/layer/part-on-demand'
import { bus } from '@/runtime/bus'
import { useShopWechat } from '@/salon/service-accounts/use-shop-wechat'
import { onRefresh } from '../sections/refresh'
import type { HomeTab } from './home-tab-bar.vue'
import { useUnread } from './use-unread'

declare module '@/runtime/bus' {
  interface BusEvents {
    /** The chat shows another shop now. */
    changeWechatShop: Id
  }
}

/** The tabs: home and, for users who can chat with customers, the chat. */
export function useHomeTabs() {
  const active = ref('home')
  const shopId = ref<Id>(metadata.getMuser().shopId ?? 0)
  const { wechatPermitted, loaded, loadWechat } = useShopWechat({ shopId: () => shopId.value })
  const { unread, count } = useUnread()

  /** Without the chat there are no tabs. */
  const tabs = computed<HomeTab[]>(() =>
    wechatPermitted.value
      ? [
          { no: 'home', name: '首页', icon: 'qyr-weworkshouye' },
          { no: 'wechat', name: '私域消息', icon: 'qyr-weworkwx', count: unread.value },
        ]
      : [])

  async function loadCounts() {
    const { shop = [] } = await metadata.get(['shop'])
    shopId.value ||= shop.find(({ status = 'NORMAL' }) => status === 'NORMAL')?.id ?? 0
    void count(shopId.value)
    await loadWechat()
  }

  function setShop(id: Id) {
    if (id <= 0) return
    shopId.value = id
    void count(id)
  }
  onBeforeUnmount(bus.on('changeWechatShop', setShop))
  const begin = () => void loadCounts().catch(() => undefined)
  // Tries again after a lost response, or the chat would be missing until the next start.
  onRefresh('update', () => loaded.loadWechatConfig || begin())
  begin()

  return { active, chat: partOnDemand(router.pageLoader('wechatIndex')), tabs, shopId, setShop }
}
