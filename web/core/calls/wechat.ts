import type { GatewayFailure, ShopWechats, WechatLogin, WechatLoginQr } from '../records/wechat'
import { read, write } from '../request/calls'
import type { Id } from '../wire'

/* The shop's service accounts, and how they sign in. */
export const getShopWechats = read<{ shopId: Id; userWxId?: string }, ShopWechats>(
  'GET /wechat/{merchantId}/shop_wechat',
)
export const getShopWechatQrcode = read('GET /wechat/{merchantId}/shop_wechat/getQrcode')
export const updateShopWechatStatus = write<{ id: Id; status: 'DELETED' }>('PATCH /wechat/{merchantId}/wechat_status')
export const createWechatLoginQr = write<
  { shopWxId: string; shopId: Id; regionId: string },
  (WechatLoginQr & GatewayFailure) | null
>('POST /wechat/{merchantId}/wechat_qr')
export const checkWechatLogin = read<
  { shopId: Id; regionId: string; uuid?: string; appId?: string },
  WechatLogin & GatewayFailure
>('POST /wechat/{merchantId}/check_login')
export const refreshWechatLoginStatus = write<{ appId: string }, { loginStatus: string }>(
  'POST /wechat/{merchantId}/login_status',
)
export const getCurrentRegion = read<object | void, string>('GET /wechat/{merchantId}/current_region')
/** Regions as "province-city". */
export const getProxyCities = read<object | void, string[]>('GET /wechat/{merchantId}/proxy_cities')
export const setProxyMapping = write<{ proxyCity: string }, { proxy_number: string }[]>(
  'POST /wechat/{merchantId}/proxy_mapping',
)

/* Chats. */
export const getWechatSessions = read('GET /wechat/{merchantId}/wechat_session')
export const getWechatChatList = read('GET /wechat/{merchantId}/chat_list')
export const updateWechatChatStatus = write('PATCH /wechat/{merchantId}/chat_status')
export const sendWechatChatMessage = write('POST /wechat/{merchantId}/chat')
export const resendWechatChatMessage = write<{ id: Id }>('POST /wechat/{merchantId}/chat/:id')
export const revokeWechatChatMessage = write('POST /wechat/{merchantId}/revokMsg')
export const getWechatUnreadCount = read<{ shopId: Id; no?: string; userNos?: string }, number>('GET /wechat/{merchantId}/un_read_count')
export const getWechatScripts = read('GET /wechat/wechat_script')

/* Contacts, and the customers they are. */
export const getWechatContacts = read('GET /wechat/{merchantId}/customer_wechat')
export const getCustomerWechat = read<Id, { shopWechatId: Id }>('GET /wechat/{merchantId}/customer_wechat/:id')
export const queryWechatBinding = read('GET /wechat/{merchantId}/bin_query')
export const bindWechatFriend = write('PATCH /wechat/{merchantId}/wechat_bind')
export const getNewFriendRequests = read('GET /wechat/{merchantId}/add_contacts_list')
export const getNewFriendCount = read('GET /wechat/{merchantId}/contact_count')
export const auditContactRequest = write('POST /wechat/{merchantId}/contact_audit')

/* Moments. */
export const getWechatMoments = read('GET /wechat/{merchantId}/wechat_sns')
export const getWechatMomentDetail = read<{ id: Id }>('GET /wechat/{merchantId}/wechat_sns/:id')
export const likeWechatMoment = write('POST /wechat/{merchantId}/wechat_sns/likeSns')
export const commentWechatMoment = write('POST /wechat/{merchantId}/wechat_sns/commentSns')

export const getWechatGlobalConfig = read<void>('GET /wechat/{merchantId}/global_config')
/** For which merchants private chat is switched on. */
export const getWechatSystemConfig = read<object | void, { wechat?: { includes?: Id[] } }>('GET /wechat/system_config')
