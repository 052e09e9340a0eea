import { computed, reactive, ref, watch } from 'vue'
import { confirm } from '@/core/confirm'
import { getCustomerWechat, getShopWechats, getWechatSystemConfig } from '@/core/calls/wechat-accounts'
import { onChange } from '@/core/changes'
import { can } from '@/core/metadata/permissions'
import { perUser } from '@/core/per-user'
import type { ShopWechat, ShopWechats } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'

/** How a chat page was opened: from a customer's page. */
export enum ChatEntryType {
  QYR_MEMBER_CHAT = 'QYR_MEMBER_CHAT',
}

/** Whether the user can chat with customers, as determined by the last page that checked it. */
const permitted = perUser(() => ref(false))

/** Calls back when this changes, and at once if chats are permitted. */
export function onWechatPermitted(callback: (permitted: boolean) => void) {
  if (permitted.value) callback(true)
  watch(permitted, now => callback(now), { flush: 'sync' })
}

const isOnline = ({ loginStatus }: ShopWechat) => loginStatus === 'ONLINE'
export const hasOnline = (accounts: readonly ShopWechat[]) => accounts.some(isOnline)

/** Returns the content, or `undefined` after a failure. */
const found = <Content>(asked: Promise<Reply<Content>>) =>
  asked.then(reply => contentOf(reply) ?? undefined).catch(() => undefined)

function statusOf({ wechatStatus, shopWechats }: ShopWechats) {
  if (!wechatStatus && !shopWechats?.length) return 'notLogin'
  return wechatStatus === 'INVALID_VERSION' ? 'notInstall' : 'normal'
}

/** The service accounts of a shop, and whether the user can chat through them. Failures aren't shown. */
export function useShopWechat({ shopId }: { shopId: () => Id | undefined }) {
  const loading = reactive({ loadWechat: false, loadWechatConfig: false, loadWechatList: false })
  const loaded = reactive({ loadWechat: false, loadWechatConfig: false, loadWechatList: false })

  const wechatAuth = ref(can('chatOnWechat'))
  const wechatConfigAuth = ref(false)
  const wechatPermitted = computed(() => wechatAuth.value && wechatConfigAuth.value)
  watch(wechatPermitted, now => (permitted.value = now), { immediate: true, flush: 'sync' })

  /** Online accounts first. */
  const wechatList = ref<ShopWechat[]>([])
  const hasWechat = ref(false)
  const hasOnlineWechat = ref(false)
  const wxStatus = ref<'' | 'notLogin' | 'notInstall' | 'normal'>('')
  /** The account used if the user doesn't choose one. */
  const wechatName = ref('')
  const currentShopWechatId = ref<Id>(0)
  let merchants: readonly Id[] = []
  let listedShop: Id | undefined

  async function loadConfig() {
    if (loaded.loadWechatConfig) return
    loading.loadWechatConfig = true
    const content = await found(getWechatSystemConfig())
    loading.loadWechatConfig = false
    if (!content) return
    loaded.loadWechatConfig = true
    metadata.setSystemConfig(content)
    merchants = content.wechat?.includes ?? []
  }

  /** Clears everything that belongs to the previous shop. */
  function forgetShop() {
    wechatList.value = []
    hasWechat.value = hasOnlineWechat.value = false
    wechatName.value = wxStatus.value = ''
    currentShopWechatId.value = 0
  }

  function take(answer: ShopWechats) {
    const accounts = answer.shopWechats ?? []
    wechatList.value = [...accounts.filter(isOnline), ...accounts.filter(account => !isOnline(account))]
    hasWechat.value = accounts.some(({ wechatId }) => wechatId)
    hasOnlineWechat.value = hasOnline(accounts)
    wxStatus.value = statusOf(answer)
    const [first] = wechatList.value
    if (first && !wechatName.value) {
      wechatName.value = first.nickName ?? ''
      currentShopWechatId.value = first.id
    }
  }

  /** Calls during a running request for the same shop share it. */
  let listing: Promise<void> | undefined
  let settling: Promise<void> | undefined

  function loadWechatList() {
    const shop = shopId()
    if (!shop) return Promise.resolve()
    if (loading.loadWechatList && shop === listedShop) return listing!
    return (listing = readList(shop))
  }

  onChange('wechatAccount', () => listedShop && loadWechatList())

  async function readList(shop: Id) {
    if (shop !== listedShop) forgetShop()
    listedShop = shop
    loading.loadWechatList = true
    const answer = await found(getShopWechats({ shopId: shop }).then(reply => ({ ...reply, content: reply.content ?? {} })))
    if (shop !== listedShop) return
    loading.loadWechatList = false
    if (answer) return take(answer)
    wechatList.value = []
    wxStatus.value = ''
  }

  /** Determines whether the user can chat, and loads the accounts. */
  async function loadWechat() {
    if (!loading.loadWechat) return (settling = settle())
    await settling
    if (wechatPermitted.value && shopId() !== listedShop) await loadWechatList()
  }

  async function settle() {
    loading.loadWechat = true
    try {
      const { merchantId } = await metadata.getUser()
      await loadConfig()
      wechatConfigAuth.value = merchants.includes(merchantId!)
      if (wechatPermitted.value) await loadWechatList()
    } catch {
      // Pages then offer no chats.
    } finally {
      loading.loadWechat = false
    }
  }

  /** Loads the accounts that have a customer's WeChat as a friend. Returns `undefined` and shows why if that fails. */
  async function loadCustomerWechatList(userWxId?: string): Promise<ShopWechat[] | undefined> {
    const shop = shopId()
    if (!shop || shop < 0 || !userWxId) return []
    return showFailure(getShopWechats({ shopId: shop, userWxId }).then(reply => contentOf(reply)?.shopWechats ?? []))
  }

  const queryShopWechat = (contactId: Id) => found(getCustomerWechat(contactId))

  return {
    loading, loaded, wechatAuth, wechatConfigAuth, wechatPermitted,
    wechatList, hasWechat, hasOnlineWechat, isOnline: hasOnlineWechat, wxStatus, wechatName, currentShopWechatId,
    getShopId: shopId,
    loadWechat, loadWechatList, loadCustomerWechatList, queryShopWechat,
    queryShopWechatId: async (contactId: Id) => (await queryShopWechat(contactId))?.shopWechatId ?? 0,

    /** Offers to link a customer to a WeChat contact, which chats need. */
    async showUnbindWechatModal(link: () => unknown) {
      const wants = await confirm({
        title: '未绑定顾客社交资料',
        content: '该顾客尚未关联社交资料，无法发起私聊，请立即关联，以便开始对话',
        cancelText: '稍后再说',
        confirmText: '立即关联',
      })
      if (wants) link()
    },
  }
}
