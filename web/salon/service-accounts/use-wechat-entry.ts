import { ref, watch } from 'vue'
import type { Customer, CustomerDetail } from '@/core/records/customer'
import type { ShopWechat } from '@/core/records/wechat'
import { message, metadata, router } from '@/core/services'
import type { Id } from '@/core/wire'
import { whileLoading } from '@/kit/cures/while-loading'
import { useShopWechat } from './use-shop-wechat'
import { useWechatPicker } from './use-wechat-picker'

export type WechatEntry = 'chat' | 'moment'

type Reached = Pick<CustomerDetail, 'id' | 'name' | 'userWxId'>

/** Leads from a customer to her chat or to her moments, through one of a shop's service accounts. */
export function useWechatEntry(shopId: () => Id | undefined) {
  const shop = useShopWechat({ shopId })
  const accounts = useWechatPicker({ onLoginSuccess: () => whileLoading(shop.loadWechat()) })
  const isNewLogin = ref(false)
  watch(shopId, id => id && void shop.loadWechat(), { immediate: true })

  const open = {
    chat: ({ id, name, userWxId }: Reached, account: ShopWechat) => router.push({
      name: 'wechatDetail',
      params: {
        shopId: shopId(), appId: account.appId, customerId: id, name, wechatId: userWxId,
        userWechatHeadImgUrl: metadata.getMuser().avatar,
        customerWechatId: account.customerWechatId, shopWechatId: account.id, currentShopWechatId: account.id,
      },
    }),
    moment: ({ userWxId }: Reached, account: ShopWechat) => router.push({
      name: 'wechatMomentDetail',
      params: {
        shopId: shopId(), appId: account.appId, wechatId: userWxId, currentShopWechatId: account.id,
        wechatName: account.nickName, userWechatId: account.wechatId, title: '朋友圈列表',
      },
    }),
  }

  /** Without an account one signs in first, without her WeChat she is linked first; of several accounts one is chosen. */
  async function start(entry: WechatEntry, customer: Customer) {
    const known = await whileLoading(shop.loadCustomerBaseInfo(customer.id))
    const her: Reached = known ?? customer
    // A list that never came is no shop without accounts, nor is a record that never came a customer without WeChat.
    if (!shop.wxStatus.value) await whileLoading(shop.loadWechatList())
    if (!shop.wxStatus.value || !(known || her.userWxId)) return message.error('加载失败，请重试')
    isNewLogin.value = !shop.wechatList.value.length
    if (isNewLogin.value) return accounts.openWechatPicker()
    if (!her.userWxId) {
      return shop.showUnbindWechatModal(() => router.push({
        name: 'bindWechat',
        params: {
          toPage: entry, shopId: shopId(), customerId: her.id, customerName: her.name,
          currentShopWechatId: shop.currentShopWechatId.value,
        },
      }))
    }
    const go = (account: ShopWechat) => account.id > 0 ? open[entry](her, account) : message.showToast({ title: '操作失败' })
    accounts.setOnSelectOnlineWechat(go)
    const hers = await whileLoading(shop.loadCustomerWechatList(her.userWxId))
    if (!hers) return
    accounts.updateWechatList(hers)
    const only = accounts.getUniNormalWechat()
    if (!only) return accounts.openWechatPicker()
    accounts.closeWechatPicker()
    await go(only)
  }

  return { start, isPermitted: shop.wechatPermitted, picker: accounts.picker, isNewLogin }
}
