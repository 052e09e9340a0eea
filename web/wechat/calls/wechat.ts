import {
  chatMessage,
  friendRequest,
  momentTimeline,
  pendingFriends,
  wechatContact,
  wechatMoment,
  wechatScripts,
  wechatSession,
  type ChatMessage,
  type ChatPartner,
  type ChatPost,
  type ChatQuery,
  type contactLink,
  type friendDecision,
  type FriendRequest,
  type messageToResend,
  type messageToRevoke,
  type momentCommentChange,
  type momentLikeChange,
  type MomentTimeline,
  type PendingFriends,
  type readChat,
  type WechatContact,
  type WechatMoment,
  type WechatScripts,
  type WechatSession,
} from '@/core/records/wechat'
import { read, write } from '@/core/request/calls'
import { code, list, optional, orNull, shape, type RecordOf } from '@/core/request/shape'
import type { CommaSeparated, Id, Paging, YesNo } from '@/core/wire'

interface Filter extends Paging {
  shopId: Id
  shopWechatId?: Id | ''
  userNos?: CommaSeparated | null
  bindStatus?: YesNo | null
}

export const getWechatSessions = read<Filter & { departmentNo?: string | null }, WechatSession[]>(
  'GET /wechat/{merchantId}/wechat_session',
  {
    returns: list(wechatSession),
  },
)
export const getWechatChatList = read<ChatQuery & Paging & { orderSort: 'desc'; keyWord?: string }, ChatMessage[]>(
  'GET /wechat/{merchantId}/chat_list',
  { returns: list(chatMessage) },
)
/** Marks a chat as read, and returns the person with whom the user chats. */
export const updateWechatChatStatus = write<RecordOf<typeof readChat>, ChatPartner | null>('PATCH /wechat/{merchantId}/chat_status', {
  changes: 'chat',
})
/** Sends a message. The timeout is long because a photo takes time over a weak connection. */
export const sendWechatChatMessage = write<ChatPost, Pick<ChatMessage, 'id' | 'isSend'> | null>('POST /wechat/{merchantId}/chat', {
  changes: 'chat',
  timeout: 60_000,
})
/** Sends a chat message again. It was delivered if `message` in the reply is "操作成功". */
export const resendWechatChatMessage = write<RecordOf<typeof messageToResend>>('POST /wechat/{merchantId}/chat/:id', { changes: 'chat' })
export const revokeWechatChatMessage = write<RecordOf<typeof messageToRevoke>>('POST /wechat/{merchantId}/revokMsg', { changes: 'chat' })
export const getWechatScripts = read<Paging & { parentId?: Id }, WechatScripts>('GET /wechat/wechat_script', { returns: wechatScripts })

export const getWechatContacts = read<Filter & { keyWord?: string }, WechatContact[]>('GET /wechat/{merchantId}/customer_wechat', {
  returns: list(wechatContact),
})
export const getWechatContact = read<Id, WechatContact>('GET /wechat/{merchantId}/customer_wechat/:id', { returns: wechatContact })
/** Loads the contact of a service account to whom a customer is already linked, or `null` if there is none. */
export const queryWechatBinding = read<{ customerId: Id; shopId: Id; shopWechatId: Id | '' }, WechatContact | null>(
  'GET /wechat/{merchantId}/bin_query',
  { returns: orNull(wechatContact) },
)
export const bindWechatFriend = write<RecordOf<typeof contactLink>>('PATCH /wechat/{merchantId}/wechat_bind', { changes: 'contact' })
export const getNewFriendRequests = read<Paging & { shopId: Id; shopWechatId: Id | '' }, FriendRequest[]>(
  'GET /wechat/{merchantId}/add_contacts_list',
  { returns: list(friendRequest) },
)
export const getNewFriendCount = read<{ shopId: Id; shopWechatId: Id | '' }, PendingFriends>('GET /wechat/{merchantId}/contact_count', {
  returns: pendingFriends,
})
export const auditContactRequest = write<RecordOf<typeof friendDecision>>('POST /wechat/{merchantId}/contact_audit', { changes: 'contact' })

export const getWechatMoments = read<Paging & { appId: string; userWxId: string; maxId: string; isSyncWx: 'Y' }, MomentTimeline>(
  'GET /wechat/{merchantId}/wechat_sns',
  { returns: momentTimeline },
)
export const getWechatMomentDetail = read<{ id: Id; appId: string }, WechatMoment>('GET /wechat/{merchantId}/wechat_sns/:id', {
  returns: wechatMoment,
})
export const likeWechatMoment = write<RecordOf<typeof momentLikeChange>>('POST /wechat/{merchantId}/wechat_sns/likeSns', {
  changes: 'moment',
})
export const commentWechatMoment = write<RecordOf<typeof momentCommentChange>>('POST /wechat/{merchantId}/wechat_sns/commentSns', {
  changes: 'moment',
})

interface GlobalConfig {
  /** "UN_BIND" if employees can chat with contacts that aren't linked to a customer. */
  wechatViewType?: 'DISBUTION' | 'UN_BIND'
}
export const getWechatGlobalConfig = read<object | void, GlobalConfig>('GET /wechat/{merchantId}/global_config', {
  returns: shape({ wechatViewType: optional(code<'DISBUTION' | 'UN_BIND'>) }),
})
