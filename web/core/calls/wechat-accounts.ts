import {
  shopWechats,
  wechatLogin,
  type accountDeletion,
  type gatewayAccount,
  type GatewayFailure,
  type loginCheck,
  type loginQrRequest,
  type proxyRegion,
  type ShopWechats,
  type WechatLogin,
  type WechatLoginQr,
} from '../records/wechat-account'
import { read, write } from '../request/calls'
import { id, list, optional, orNull, shape, text, type RecordOf } from '../request/shape'
import type { Id } from '../wire'

export const getShopWechats = read<{ shopId: Id; userWxId?: string }, ShopWechats>('GET /wechat/{merchantId}/shop_wechat', {
  returns: shopWechats,
})
/** Returns the picture of the QR code that customers scan to add a service account in WeChat. */
export const getShopWechatQrcode = read<{ appId: string }, { url?: string }>('GET /wechat/{merchantId}/shop_wechat/getQrcode', {
  returns: shape({ url: optional(text) }),
})
/** Deletes a service account. */
export const updateShopWechatStatus = write<RecordOf<typeof accountDeletion>>('PATCH /wechat/{merchantId}/wechat_status', {
  changes: 'wechatAccount',
})
/** Starts to sign in a service account. Returns the QR code to scan with WeChat, unless the phone asks for a confirmation instead. */
export const createWechatLoginQr = write<RecordOf<typeof loginQrRequest>, (WechatLoginQr & GatewayFailure) | null>(
  'POST /wechat/{merchantId}/wechat_qr',
)
export const checkWechatLogin = read<RecordOf<typeof loginCheck>, WechatLogin | null>('POST /wechat/{merchantId}/check_login', {
  returns: orNull(wechatLogin),
})
/** Checks whether a service account is still signed in, and returns its status. */
export const refreshWechatLoginStatus = write<RecordOf<typeof gatewayAccount>, { loginStatus: string }>(
  'POST /wechat/{merchantId}/login_status',
  {
    changes: 'wechatAccount',
  },
)
/** Returns the province or city in which the user is, such as "上海市". */
export const getCurrentRegion = read<object | void, string>('GET /wechat/{merchantId}/current_region', { returns: text })
/** Loads the regions in which a service account can sign in, such as "上海-上海". */
export const getProxyCities = read<object | void, string[]>('GET /wechat/{merchantId}/proxy_cities', { returns: list(text) })
/** Requests the proxy server of a region, through which service accounts sign in. Returns a list with its number. */
export const setProxyMapping = write<RecordOf<typeof proxyRegion>, { proxy_number: string }[]>('POST /wechat/{merchantId}/proxy_mapping')

/** Loads which service account a WeChat contact belongs to. Takes the contact's id, not the customer's. */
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
