import { reactive, ref } from 'vue'
import { usePageConfirm } from '@/runtime/confirm'
import { getCustomerWechat, getShopWechats, getWechatSystemConfig } from '@/core/calls/wechat-accounts'
import { onChange } from '@/core/changes'
import { can } from '@/core/metadata/permissions'
import { perUser } from '@/core/per-user'
import type { ShopWechat, ShopWechats } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id, Reply } from '@/core/wire'

export enum ChatEntryType {
  QYR_MEMBER_CHAT = 'QYR_MEMBER_CHAT',
}

/** Whether the merchant uses chats with customers. Shared by all pages, so that only the first one shows its chat buttons late. */
const usesChats = perUser(() => ref(false))

export const canChatWithCustomers = () => can('chatOnWechat') && usesChats.value

const isOnline = ({ loginStatus }: ShopWechat) => loginStatus === 'ONLINE'
export const hasOnline = (accounts: readonly ShopWechat[]) => accounts.some(isOnline)

const loadContent = <Content>(asked: Promise<Reply<Content>>) => asked.then(reply => contentOf(reply) ?? undefined).catch(() => undefined)

/** Returns whether a shop has no account yet ("notLogin"), an outdated program for chats ("notInstall"), or neither ("normal"). */
function statusOf({ wechatStatus, shopWechats }: ShopWechats) {
  if (!wechatStatus && !shopWechats?.length) return 'notLogin'
  return wechatStatus === 'INVALID_VERSION' ? 'notInstall' : 'normal'
}

/** The service accounts of a shop, and whether the user can chat through them. Failures aren't shown. */
export function useShopWechat({ shopId }: { shopId: () => Id | undefined }) {
  const loading = reactive({ loadWechat: false, loadWechatConfig: false, loadWechatList: false })
  const loaded = reactive({ loadWechat: false, loadWechatConfig: false, loadWechatList: false })

  const wechatList = ref<ShopWechat[]>([])
  const hasWechat = ref(false)
  const hasOnlineWechat = ref(false)
  const wxStatus = ref<'' | 'notLogin' | 'notInstall' | 'normal'>('')
  /** Name of the account that is used if the user doesn't choose one. */
  const wechatName = ref('')
  const currentShopWechatId = ref<Id>(0)
  let listedShop: Id | undefined

  async function loadConfig() {
    if (loaded.loadWechatConfig) return
    const { merchantId } = await metadata.getUser()
    loading.loadWechatConfig = true
    const content = await loadContent(getWechatSystemConfig())
    loading.loadWechatConfig = false
    if (!content) return
    loaded.loadWechatConfig = true
    usesChats.value = (content.wechat?.includes ?? []).includes(merchantId!)
  }

  function clearAccounts() {
    wechatList.value = []
    hasWechat.value = hasOnlineWechat.value = false
    wechatName.value = wxStatus.value = ''
    currentShopWechatId.value = 0
  }

  /**
   * Stores the shop's accounts, those that are online first. The first account becomes the current one, unless an earlier call for the same
   * shop has chosen an account with a nickname. That account stays the current one, even if it was deleted.
   */
  function setAccounts(answer: ShopWechats) {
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

  let runningList: Promise<void> | undefined
  let runningCheck: Promise<void> | undefined

  function loadWechatList() {
    const shop = shopId()
    if (!shop) return Promise.resolve()
    if (loading.loadWechatList && shop === listedShop) return runningList!
    return (runningList = loadAccounts(shop))
  }

  onChange('wechatAccount', () => listedShop && loadWechatList())

  async function loadAccounts(shop: Id) {
    if (shop !== listedShop) clearAccounts()
    listedShop = shop
    loading.loadWechatList = true
    const answer = await loadContent(getShopWechats({ shopId: shop }).then(reply => ({ ...reply, content: reply.content ?? {} })))
    if (shop !== listedShop) return
    loading.loadWechatList = false
    if (answer) return setAccounts(answer)
    wechatList.value = []
    wxStatus.value = ''
  }

  /** Loads whether the user can chat with customers and, if so, the accounts of the shop. */
  async function loadWechat() {
    if (!loading.loadWechat) return (runningCheck = requestPermissionAndAccounts())
    await runningCheck
    if (canChatWithCustomers() && shopId() !== listedShop) await loadWechatList()
  }

  async function requestPermissionAndAccounts() {
    loading.loadWechat = true
    try {
      await loadConfig()
      if (canChatWithCustomers()) await loadWechatList()
    } catch {
      // The chat buttons stay hidden, which needs no message.
    } finally {
      loading.loadWechat = false
    }
  }

  /**
   * Loads the shop's accounts that have the customer as a WeChat friend. Returns an empty list if no shop is chosen or `userWxId` is
   * missing.
   */
  async function loadCustomerWechatList(userWxId?: string): Promise<ShopWechat[]> {
    const shop = shopId()
    if (!shop || shop < 0 || !userWxId) return []
    return contentOf(await getShopWechats({ shopId: shop, userWxId }))?.shopWechats ?? []
  }

  const confirm = usePageConfirm()
  async function offerLink(title: string, content: string, link: () => unknown) {
    if (await confirm({ title, content, cancelText: '稍后再说', confirmText: '立即关联' })) link()
  }

  const queryShopWechat = (contactId: Id) => loadContent(getCustomerWechat(contactId))

  return {
    loading,
    loaded,
    wechatList,
    hasWechat,
    hasOnlineWechat,
    isOnline: hasOnlineWechat,
    wxStatus,
    wechatName,
    currentShopWechatId,
    getShopId: shopId,
    loadWechat,
    loadWechatList,
    loadCustomerWechatList,
    queryShopWechat,
    queryShopWechatId: async (contactId: Id) => (await queryShopWechat(contactId))?.shopWechatId ?? 0,

    showUnbindWechatModal: (link: () => unknown) =>
      offerLink('未绑定顾客社交资料', '该顾客尚未关联社交资料，无法发起私聊，请立即关联，以便开始对话', link),
    explainNoFriend: (link: () => unknown) => offerLink('不是客服号好友', '该顾客的微信还不是本店客服号好友，请先加好友，或重新关联', link),
  }
}
