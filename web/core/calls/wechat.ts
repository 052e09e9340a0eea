import {
  chatMessage, friendRequest, momentTimeline, pendingFriends, wechatContact, wechatMoment, wechatScripts, wechatSession, type ChatMessage,
  type ChatPartner, type ChatPost, type ChatQuery, type FriendRequest, type MomentTimeline, type PendingFriends, type WechatContact,
  type WechatMoment, type WechatScripts, type WechatSession,
} from '../records/wechat'
import { read, write } from '../request/calls'
import { list, orNull, shape, text } from '../request/shape'
import type { Id, Paging, YesNo } from '../wire'

/** Selects chats or contacts by account, by the employees of their customers (staff numbers, joined with commas), and by whether they are linked to a customer. */
interface Filter extends Paging {
  shopId: Id
  shopWechatId?: Id | ''
  userNos?: string | null
  bindStatus?: YesNo | null
}

/* Chats. */
export const getWechatSessions = read<Filter & { departmentNo?: string | null }, WechatSession[]>('GET /wechat/{merchantId}/wechat_session', {
  returns: list(wechatSession),
})
/** Newest first. */
export const getWechatChatList = read<ChatQuery & Paging & { orderSort: 'desc'; keyWord?: string }, ChatMessage[]>(
  'GET /wechat/{merchantId}/chat_list', { returns: list(chatMessage) },
)
/** Marks a chat as read, up to the given message if there is one, and returns the other person. */
export const updateWechatChatStatus = write<ChatQuery & { optType: 'READ'; id?: Id | '' }, ChatPartner | null>(
  'PATCH /wechat/{merchantId}/chat_status', { changes: 'chat' },
)
/** Sending a photo over a weak connection takes longer than other requests. */
export const sendWechatChatMessage = write<ChatPost, Pick<ChatMessage, 'id' | 'isSend'> | null>(
  'POST /wechat/{merchantId}/chat',
  { changes: 'chat', timeout: 60_000 },
)
/** The message was delivered if the reply's message is "操作成功". */
export const resendWechatChatMessage = write<{ id: Id; shopWechatId: Id | '' }>('POST /wechat/{merchantId}/chat/:id', { changes: 'chat' })
export const revokeWechatChatMessage = write<{ id: Id }>('POST /wechat/{merchantId}/revokMsg', { changes: 'chat' })
export const getWechatScripts = read<Paging & { parentId?: Id }, WechatScripts>('GET /wechat/wechat_script', { returns: wechatScripts })

/* Contacts, and the customers they are linked to. */
export const getWechatContacts = read<Filter & { keyWord?: string }, WechatContact[]>('GET /wechat/{merchantId}/customer_wechat', {
  returns: list(wechatContact),
})
/** The account's contact that a customer is already linked to, if there is one. */
export const queryWechatBinding = read<{ customerId: Id; shopId: Id; shopWechatId: Id | '' }, WechatContact | null>(
  'GET /wechat/{merchantId}/bin_query', { returns: orNull(wechatContact) },
)
/** Links a contact to a customer and removes the earlier links of both; "UNBIND" only removes the link. */
export const bindWechatFriend = write<
  { wechatId: string; customerId: Id; shopId: Id; shopWechatId: Id | ''; bindStatus?: 'UNBIND' }
>('PATCH /wechat/{merchantId}/wechat_bind', { changes: 'contact' })
export const getNewFriendRequests = read<Paging & { shopId: Id; shopWechatId: Id | '' }, FriendRequest[]>(
  'GET /wechat/{merchantId}/add_contacts_list', { returns: list(friendRequest) },
)
export const getNewFriendCount = read<{ shopId: Id; shopWechatId: Id | '' }, PendingFriends>('GET /wechat/{merchantId}/contact_count', {
  returns: pendingFriends,
})
export const auditContactRequest = write<
  { id: Id; status: 'AGREE' | 'REFUSH'; content?: string; shopWechatId: Id | '' }
>('POST /wechat/{merchantId}/contact_audit', { changes: 'contact' })

/* Posts in "朋友圈". A successful like or comment returns no content. */
export const getWechatMoments = read<
  Paging & { appId: string; userWxId: string; maxId: string; isSyncWx: 'Y' }, MomentTimeline
>('GET /wechat/{merchantId}/wechat_sns', { returns: momentTimeline })
export const getWechatMomentDetail = read<{ id: Id; appId: string }, WechatMoment>('GET /wechat/{merchantId}/wechat_sns/:id', {
  returns: wechatMoment,
})
export const likeWechatMoment = write<
  { appId: string; wechatSnsId: Id; optType: 'LIKE' | 'UN_LIKE'; userWxId: string }
>('POST /wechat/{merchantId}/wechat_sns/likeSns', { changes: 'moment' })
export const commentWechatMoment = write<{
  appId: string
  wechatSnsId: Id
  optType: 'COMMENT' | 'DELETE_COMMENT'
  /** The author of the post; when a comment is deleted, the author of the comment. */
  userWxId: string
  commentId: Id | '' | null
  content: string
  replyComment: { commentId: Id | '' | null; nickName: string; optType: 1; userName: '' }
}>('POST /wechat/{merchantId}/wechat_sns/commentSns', { changes: 'moment' })

interface GlobalConfig {
  /** "UN_BIND" allows chats with contacts that aren't linked to a customer. */
  wechatViewType?: 'DISBUTION' | 'UN_BIND'
}
export const getWechatGlobalConfig = read<object | void, GlobalConfig>('GET /wechat/{merchantId}/global_config', {
  returns: shape({}, { wechatViewType: text }),
})
