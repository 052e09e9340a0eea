import type {
  ChatMessage, ChatPartner, ChatPost, ChatQuery, FriendRequest, GatewayFailure, MomentTimeline, PendingFriends, ShopWechats, WechatContact,
  WechatLogin, WechatLoginQr, WechatMoment, WechatScripts, WechatSession,
} from '../records/wechat'
import { read, write } from '../request/calls'
import type { Id, YesNo } from '../wire'

/* The shop's service accounts, and how they sign in. */
export const getShopWechats = read<{ shopId: Id; userWxId?: string }, ShopWechats>(
  'GET /wechat/{merchantId}/shop_wechat',
)
/** With it a customer adds the account as a friend. */
export const getShopWechatQrcode = read<{ appId: string }, { url?: string }>('GET /wechat/{merchantId}/shop_wechat/getQrcode')
export const updateShopWechatStatus = write<{ id: Id; status: 'DELETED' }>('PATCH /wechat/{merchantId}/wechat_status', { changes: 'wechatAccount' })
export const createWechatLoginQr = write<
  { shopWxId?: string; shopId: Id; regionId: string; isReQr?: 'Y' },
  (WechatLoginQr & GatewayFailure) | null
>('POST /wechat/{merchantId}/wechat_qr')
export const checkWechatLogin = read<
  { shopId: Id; regionId: string; uuid?: string; appId?: string; captchCode?: string },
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

interface Page {
  pageNum: number
  pageSize: number
}

/** Whose chats or contacts: of an account, of customers of these staff (numbers joined with commas), linked to a customer or not. */
interface Filter extends Page {
  shopId: Id
  shopWechatId?: Id | ''
  userNos?: string | null
  bindStatus?: YesNo | null
}

/* Chats. */
export const getWechatSessions = read<Filter & { departmentNo?: string | null }, WechatSession[]>(
  'GET /wechat/{merchantId}/wechat_session',
)
/** Newest first, with the number of all that match. */
export const getWechatChatList = read<ChatQuery & Page & { orderSort: 'desc'; keyWord?: string }, ChatMessage[]>(
  'GET /wechat/{merchantId}/chat_list',
)
/** Marks a chat as read, up to the message named if one is; answers who it is with. */
export const updateWechatChatStatus = write<ChatQuery & { optType: 'READ'; id?: Id | '' }, ChatPartner | null>(
  'PATCH /wechat/{merchantId}/chat_status', { changes: 'chat' },
)
/** A photo may take its time from a shop's basement. */
export const sendWechatChatMessage = write<ChatPost, Pick<ChatMessage, 'id' | 'isSend'> | null>(
  'POST /wechat/{merchantId}/chat',
  { changes: 'chat', timeout: 60_000 },
)
/** It has arrived when the answer's message says "操作成功". */
export const resendWechatChatMessage = write<{ id: Id; shopWechatId: Id | '' }>('POST /wechat/{merchantId}/chat/:id', { changes: 'chat' })
export const revokeWechatChatMessage = write<{ id: Id }>('POST /wechat/{merchantId}/revokMsg', { changes: 'chat' })
export const getWechatUnreadCount = read<{ shopId: Id; no?: string; userNos?: string }, number>('GET /wechat/{merchantId}/un_read_count')
export const getWechatScripts = read<Page & { parentId?: Id }, WechatScripts>('GET /wechat/wechat_script')

/* Contacts, and the customers they are. */
export const getWechatContacts = read<Filter & { keyWord?: string }, WechatContact[]>('GET /wechat/{merchantId}/customer_wechat')
export const getCustomerWechat = read<Id, { shopWechatId: Id }>('GET /wechat/{merchantId}/customer_wechat/:id')
/** The contact of an account that a customer is linked to already, if any. */
export const queryWechatBinding = read<{ customerId: Id; shopId: Id; shopWechatId: Id | '' }, WechatContact>(
  'GET /wechat/{merchantId}/bin_query',
)
/** Links a contact to a customer, and releases both from whom they were linked to; with "UNBIND" it only releases. */
export const bindWechatFriend = write<
  { wechatId: string; customerId: Id; shopId: Id; shopWechatId: Id | ''; bindStatus?: 'UNBIND' }
>('PATCH /wechat/{merchantId}/wechat_bind', { changes: 'contact' })
export const getNewFriendRequests = read<Page & { shopId: Id; shopWechatId: Id | '' }, FriendRequest[]>(
  'GET /wechat/{merchantId}/add_contacts_list',
)
export const getNewFriendCount = read<{ shopId: Id; shopWechatId: Id | '' }, PendingFriends>('GET /wechat/{merchantId}/contact_count')
export const auditContactRequest = write<
  { id: Id; status: 'AGREE' | 'REFUSH'; content?: string; shopWechatId: Id | '' }
>('POST /wechat/{merchantId}/contact_audit', { changes: 'contact' })

/* Moments. What was liked or commented on is answered without content. */
export const getWechatMoments = read<
  Page & { appId: string; userWxId: string; maxId: string; isSyncWx: 'Y' }, MomentTimeline
>('GET /wechat/{merchantId}/wechat_sns')
export const getWechatMomentDetail = read<{ id: Id; appId: string }, WechatMoment>('GET /wechat/{merchantId}/wechat_sns/:id')
export const likeWechatMoment = write<
  { appId: string; wechatSnsId: Id; optType: 'LIKE' | 'UN_LIKE'; userWxId: string }
>('POST /wechat/{merchantId}/wechat_sns/likeSns', { changes: 'moment' })
export const commentWechatMoment = write<{
  appId: string
  wechatSnsId: Id
  optType: 'COMMENT' | 'DELETE_COMMENT'
  /** Who has posted the moment; of a deletion who has written the comment. */
  userWxId: string
  commentId: Id | '' | null
  content: string
  replyComment: { commentId: Id | '' | null; nickName: string; optType: 1; userName: '' }
}>('POST /wechat/{merchantId}/wechat_sns/commentSns', { changes: 'moment' })

/** "UN_BIND": contacts who aren't linked to a customer may be written to as well. */
export const getWechatGlobalConfig = read<object | void, { wechatViewType?: 'DISBUTION' | 'UN_BIND' }>('GET /wechat/{merchantId}/global_config')
/** For which merchants private chat is switched on. */
export const getWechatSystemConfig = read<object | void, { wechat?: { includes?: Id[] } }>('GET /wechat/system_config')
