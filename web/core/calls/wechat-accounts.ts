import {
  shopWechats,
  wechatLogin,
  type GatewayFailure,
  type ShopWechats,
  type WechatLogin,
  type WechatLoginQr,
} from '../records/wechat-account'
import { read, write } from '../request/calls'
import { id, list, optional, orNull, shape, text } from '../request/shape'
import type { Id } from '../wire'

export const getShopWechats = read<{ shopId: Id; userWxId?: string }, ShopWechats>('GET /wechat/{merchantId}/shop_wechat', {
  returns: shopWechats,
})
/** Returns the picture of the QR code that customers scan to add a service account in WeChat. */
export const getShopWechatQrcode = read<{ appId: string }, { url?: string }>('GET /wechat/{merchantId}/shop_wechat/getQrcode', {
  returns: shape({ url: optional(text) }),
})
export const updateShopWechatStatus = write<{ id: Id; status: 'DELETED' }>('PATCH /wechat/{merchantId}/wechat_status', {
  changes: 'wechatAccount',
})
export const createWechatLoginQr = write<
  { shopWxId?: string; shopId: Id; regionId: string; isReQr?: 'Y' },
  (WechatLoginQr & GatewayFailure) | null
>('POST /wechat/{merchantId}/wechat_qr')
export const checkWechatLogin = read<
  { shopId: Id; regionId: string; uuid?: string; appId?: string; captchCode?: string },
  WechatLogin | null
>('POST /wechat/{merchantId}/check_login', { returns: orNull(wechatLogin) })
export const refreshWechatLoginStatus = write<{ appId: string }, { loginStatus: string }>('POST /wechat/{merchantId}/login_status', {
  changes: 'wechatAccount',
})
export const getCurrentRegion = read<object | void, string>('GET /wechat/{merchantId}/current_region', { returns: text })
/** Loads the regions in which a service account can sign in, such as "上海-上海". */
export const getProxyCities = read<object | void, string[]>('GET /wechat/{merchantId}/proxy_cities', { returns: list(text) })
export const setProxyMapping = write<{ proxyCity: string }, { proxy_number: string }[]>('POST /wechat/{merchantId}/proxy_mapping')

export const getCustomerWechat = read<Id, { shopWechatId: Id }>('GET /wechat/{merchantId}/customer_wechat/:id', {
  returns: shape({ shopWechatId: id }),
})

interface SystemConfig {
  /** Ids of the merchants that can chat with customers in WeChat. */
  wechat?: { includes?: Id[] }
}
export const getWechatSystemConfig = read<object | void, SystemConfig>('GET /wechat/system_config', {
  returns: shape({ wechat: optional(shape({ includes: optional(list(id)) })) }),
})
