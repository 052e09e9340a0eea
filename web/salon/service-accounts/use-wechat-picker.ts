import { computed, ref, shallowRef } from 'vue'
import type { ShopWechat } from '@/core/records/wechat-account'
import { message } from '@/core/services'
import { hasOnline } from './use-shop-wechat'

interface Options {
  onSelectOnlineWechat?: (account: ShopWechat) => unknown
  onLoginSuccess?: () => unknown
}

/**
 * State of a `shop-wechat-picker`:
 *
 *     <shop-wechat-picker v-if="shop" v-bind="picker" :shop-id="shop.id" />
 */
export function useWechatPicker(options: Options = {}) {
  const isShowWechatPicker = ref(false)
  /** The accounts in the picker. They aren't updated automatically: after a change, the caller has to load and set them again. */
  const wechatList = shallowRef<readonly ShopWechat[]>([])
  let onSelect = options.onSelectOnlineWechat

  const openWechatPicker = () => void (isShowWechatPicker.value = true)
  const closeWechatPicker = () => void (isShowWechatPicker.value = false)

  return {
    isShowWechatPicker,
    wechatList,
    openWechatPicker,
    closeWechatPicker,

    /** Sets the accounts. Opens the picker if the user has to choose: if there are accounts, but not exactly one of them is online. */
    updateWechatList(accounts: readonly ShopWechat[]) {
      wechatList.value = accounts
      const online = accounts.filter(account => hasOnline([account])).length
      isShowWechatPicker.value = accounts.length > 0 && online !== 1
    },

    /** Returns the account that has signed in at least once; `undefined` if there are several or none. */
    getUniNormalWechat() {
      const [only, other] = wechatList.value.filter(({ appId }) => appId)
      return other ? undefined : only
    },

    setOnSelectOnlineWechat: (callback: Options['onSelectOnlineWechat']) => void (onSelect = callback),

    picker: computed(() => ({
      show: isShowWechatPicker.value,
      data: wechatList.value,
      onClose: closeWechatPicker,
      async onSignedIn() {
        closeWechatPicker()
        await options.onLoginSuccess?.()
        message.showToast({ title: '登录成功' })
      },
      onChoose(account: ShopWechat) {
        if (!hasOnline([account])) return message.error('该微信号未在线，请重新登录')
        onSelect?.(account)
        closeWechatPicker()
      },
    })),
  }
}
