import { ref } from 'vue'
import type { ShopWechat } from '@/core/records/wechat'
import { message } from '@/core/services'
import { hasOnline } from './use-shop-wechat'

interface Options {
  onSelectOnlineWechat?: (account: ShopWechat) => unknown
  onUpdateWechatStatus?: () => unknown
  onLoginSuccess?: () => unknown
}

/**
 * What a page needs to let somebody choose the account she chats through.
 *
 *     <shop-wechat-picker
 *       v-if="shop" :show="isShowWechatPicker" :data="wechatList" :is-online="hasOnlineWechat" :shop-id="shop.id"
 *       @update-status="handleUpdateWechatStatus" @handle-login-success="handleLoginSuccess"
 *       @shop-wechat-change="handleSelectWechat" @close="closeWechatPicker"
 *     />
 */
export function useWechatPicker(options: Options = {}) {
  const isShowWechatPicker = ref(false)
  const hasOnlineWechat = ref(false)
  const wechatList = ref<ShopWechat[]>([])
  let onSelect = options.onSelectOnlineWechat

  return {
    isShowWechatPicker,
    hasOnlineWechat,
    wechatList,

    /** Takes the accounts to choose from. It asks unless just one is online. */
    updateWechatList(accounts: readonly ShopWechat[]) {
      wechatList.value = accounts.map(account => ({ ...account }))
      hasOnlineWechat.value = hasOnline(accounts)
      const online = accounts.filter(account => hasOnline([account])).length
      isShowWechatPicker.value = accounts.length > 0 && online !== 1
    },

    /** The one account that has ever signed in, when there is just one. */
    getUniNormalWechat() {
      const [only, other] = wechatList.value.filter(({ appId }) => appId)
      return other ? undefined : only
    },

    handleUpdateWechatStatus({ appId, loginStatus }: Pick<ShopWechat, 'appId' | 'loginStatus'>) {
      const account = wechatList.value.find(each => each.appId === appId)
      if (!account || account.loginStatus === loginStatus) return
      account.loginStatus = loginStatus
      hasOnlineWechat.value ||= hasOnline([account])
      options.onUpdateWechatStatus?.()
    },

    handleLoginSuccess() {
      message.showToast({ title: '登录成功' })
      isShowWechatPicker.value = false
      options.onLoginSuccess?.()
    },

    setOnSelectOnlineWechat: (callback: Options['onSelectOnlineWechat']) => void (onSelect = callback),

    handleSelectWechat(account: ShopWechat) {
      if (!hasOnline([account])) return message.showToast({ title: '该微信号未在线，请重新登录' })
      onSelect?.(account)
      isShowWechatPicker.value = false
    },

    openWechatPicker: () => void (isShowWechatPicker.value = true),
    closeWechatPicker: () => void (isShowWechatPicker.value = false),
  }
}
