import {
  shopWechats, wechatLogin, type GatewayFailure, type ShopWechats, type WechatLogin, type WechatLoginQr,
} from '../records/wechat-account'
import { read, write } from '../request/calls'
import { list, number, orNull, shape, text } from '../request/shape'
import type { Id } from '../wire'

/* The service accounts of a shop, and their sign-in. */

export const getShopWechats = read<{ shopId: Id; userWxId?: string }, ShopWechats>('GET /wechat/{merchantId}/shop_wechat', {
  returns: shopWechats,
})
/** The QR code with which a customer adds the account as a friend. */
export const getShopWechatQrcode = read<{ appId: string }, { url?: string }>('GET /wechat/{merchantId}/shop_wechat/getQrcode', {
  returns: shape({}, { url: text }),
})
export const updateShopWechatStatus = write<{ id: Id; status: 'DELETED' }>('PATCH /wechat/{merchantId}/wechat_status', { changes: 'wechatAccount' })
export const createWechatLoginQr = write<
  { shopWxId?: string; shopId: Id; regionId: string; isReQr?: 'Y' },
  (WechatLoginQr & GatewayFailure) | null
>('POST /wechat/{merchantId}/wechat_qr')
export const checkWechatLogin = read<
  { shopId: Id; regionId: string; uuid?: string; appId?: string; captchCode?: string },
  (WechatLogin & GatewayFailure) | null
>('POST /wechat/{merchantId}/check_login', { returns: orNull(wechatLogin) })
export const refreshWechatLoginStatus = write<{ appId: string }, { loginStatus: string }>(
  'POST /wechat/{merchantId}/login_status', { changes: 'wechatAccount' },
)
export const getCurrentRegion = read<object | void, string>('GET /wechat/{merchantId}/current_region', { returns: text })
/** Regions as "province-city". */
export const getProxyCities = read<object | void, string[]>('GET /wechat/{merchantId}/proxy_cities', { returns: list(text<string>) })
export const setProxyMapping = write<{ proxyCity: string }, { proxy_number: string }[]>(
  'POST /wechat/{merchantId}/proxy_mapping',
)

/** Which of the shop's accounts a contact belongs to. */
export const getCustomerWechat = read<Id, { shopWechatId: Id }>('GET /wechat/{merchantId}/customer_wechat/:id', {
  returns: shape({ shopWechatId: number }, {}),
})

interface SystemConfig {
  /** The merchants that can use private chat. */
  wechat?: { includes?: Id[] }
}
export const getWechatSystemConfig = read<object | void, SystemConfig>('GET /wechat/system_config', {
  returns: shape({}, { wechat: shape({}, { includes: list(number<Id>) }) }),
})
