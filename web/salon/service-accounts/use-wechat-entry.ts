import { ref, watch } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import { onChange } from '@/core/changes'
import type { Customer, CustomerDetail } from '@/core/records/customer'
import type { ShopWechat } from '@/core/records/wechat-account'
import { contentOf } from '@/core/request/content-of'
import { message, metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { showFailure } from '@/kit/requests/show-failure'
import { whileLoading } from '@/kit/requests/while-loading'
import { useShopWechat } from './use-shop-wechat'
import { useWechatPicker } from './use-wechat-picker'

const loadCustomer = (id: Id) => getCustomerDetail({ id, statusList: 'NORMAL,DELETE_CUSTOMER' }).then(contentOf)

export type WechatEntry = 'chat' | 'moment'

type ChatTarget = Pick<CustomerDetail, 'id' | 'name' | 'userWxId'>

/**
 * Opens chats with customers of a shop, and their moments in WeChat. `picker` contains the props of the sheet in which the user chooses or
 * signs in an account.
 */
export function useWechatEntry(shopId: () => Id | undefined) {
  const shop = useShopWechat({ shopId })
  const accounts = useWechatPicker({ onLoginSuccess: () => whileLoading(shop.loadWechat()) })
  const isNewLogin = ref(false)
  watch(shopId, id => id && void shop.loadWechat(), { immediate: true })

  const open = {
    chat: (shopId: Id, { id, name, userWxId }: ChatTarget, account: ShopWechat) =>
      router.push({
        name: 'wechatDetail',
        params: {
          shopId,
          appId: account.appId,
          customerId: id,
          name,
          wechatId: userWxId,
          userWechatHeadImgUrl: metadata.getMuser().avatar,
          customerWechatId: account.customerWechatId,
          shopWechatId: account.id,
          currentShopWechatId: account.id,
        },
      }),
    moment: (shopId: Id, { userWxId }: ChatTarget, account: ShopWechat) =>
      router.push({
        name: 'wechatMomentDetail',
        params: {
          shopId,
          appId: account.appId,
          wechatId: userWxId,
          currentShopWechatId: account.id,
          wechatName: account.nickName,
          userWechatId: account.wechatId,
          title: '朋友圈列表',
        },
      }),
  }

  /** WeChat id of the customer for whom the picker offers accounts. */
  let customerWechat = ''
  onChange('wechatAccount', async () => {
    if (!customerWechat || !accounts.isShowWechatPicker.value) return
    const customerAccounts = await showFailure(shop.loadCustomerWechatList(customerWechat))
    if (customerAccounts) accounts.wechatList.value = customerAccounts
  })

  /**
   * Opens the chat with a customer, or the customer's moments. Before that, the user may have to sign in an account, link the customer to a
   * WeChat contact who is a friend of the shop's accounts, or choose one of several accounts.
   */
  async function start(entry: WechatEntry, customer: Customer) {
    const atShop = shopId()
    if (!atShop) return message.error('该顾客没有所属门店，无法发起私聊')
    const known = await whileLoading(loadCustomer(customer.id).catch(() => undefined))
    const target: ChatTarget = known ?? customer
    // If the accounts or the customer can't be loaded, shows an error. Otherwise, the user would be told that there is no
    // account or no WeChat contact.
    if (!shop.wxStatus.value) await whileLoading(shop.loadWechatList())
    if (!shop.wxStatus.value || !(known || target.userWxId)) return message.error('加载失败，请重试')
    isNewLogin.value = !shop.wechatList.value.length
    if (isNewLogin.value) return accounts.openWechatPicker()
    const linkContact = () =>
      router.push({
        name: 'bindWechat',
        params: {
          toPage: entry,
          shopId: atShop,
          customerId: target.id,
          customerName: target.name,
          currentShopWechatId: shop.currentShopWechatId.value,
        },
      })
    if (!target.userWxId) return shop.showUnbindWechatModal(linkContact)
    const go = (account: ShopWechat) => (account.id > 0 ? open[entry](atShop, target, account) : message.error('操作失败'))
    accounts.setOnSelectOnlineWechat(go)
    customerWechat = target.userWxId
    const customerAccounts = await showFailure(whileLoading(shop.loadCustomerWechatList(customerWechat)))
    if (!customerAccounts) return
    if (!customerAccounts.length) return shop.explainNoFriend(linkContact)
    accounts.updateWechatList(customerAccounts)
    const only = accounts.getUniNormalWechat()
    if (!only) return accounts.openWechatPicker()
    accounts.closeWechatPicker()
    await go(only)
  }

  return { start, picker: accounts.picker, isNewLogin }
}
