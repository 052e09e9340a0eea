import type { getWechatUnreadCount } from '@/core/calls/figures'
import type {
  getWechatChatList,
  getWechatScripts,
  getWechatSessions,
  resendWechatChatMessage,
  revokeWechatChatMessage,
  sendWechatChatMessage,
  updateWechatChatStatus,
} from '@/wechat/calls/wechat'
import { chatPost, messageToRevoke, readChat, type WechatSession } from '@/core/records/wechat'
import type { Id } from '@/core/wire'
import { type Routes, type StaffCall, withPermission } from '../api'
import { managesShop } from '../appointments/booking-permissions'
import { found, ok, page, Refusal } from '../replies'
import { listOf } from '../scope'
import { canReadChat } from './access'
import { recallTime, searchableText, type Chat } from './chats'
import { announceMessage, deliverMessage } from './delivery'
import type { Friend } from './friends'
import { scriptGroups, scripts } from './scripts'
import { wechatOf } from './wechat'

type Call = Pick<StaffCall, 'salon' | 'me'>

interface FriendQuery {
  shopId?: unknown
  shopWechatId?: unknown
  userNos?: unknown
  departmentNo?: unknown
  bindStatus?: unknown
}

/**
 * Returns a filter for the contacts that match the query and that the user may see. Without `shopId`, no contact matches. Contacts who
 * aren't linked to a customer are in the lists of all departments and employees.
 */
export function createFriendFilter({ salon, me }: Call, { shopId, shopWechatId, userNos, departmentNo, bindStatus }: FriendQuery) {
  const nos = listOf(userNos)
  return (friend: Friend) => {
    const customer = salon.customers.get(friend.customerId!)
    return (
      friend.shopId === Number(shopId)
      && canReadChat(salon, me, friend)
      && (!Number(shopWechatId) || friend.shopWechatId === Number(shopWechatId))
      && (!bindStatus || !!customer === (bindStatus === 'Y'))
      && (!departmentNo || !customer || customer.departmentNo === departmentNo)
      && (!nos.length || !customer || customer.users.some(({ no }) => nos.includes(no)))
    )
  }
}

/**
 * Returns the number of unread messages in the chats that the inbox shows at first. For managers, these are all chats, for advisers and
 * beauticians those with their own customers and with contacts who aren't linked to a customer.
 */
export function countUnread(call: Call & Pick<StaffCall, 'role'>, query: Pick<FriendQuery, 'shopId' | 'shopWechatId'>) {
  const isCounted = createFriendFilter(call, { ...query, userNos: managesShop(call) ? '' : call.me.no })
  return wechatOf(call.salon)
    .chats.where(({ friend }) => isCounted(friend))
    .reduce((sum, { unRead }) => sum + unRead, 0)
}

export function refuseUnreadableChat({ salon, me }: Call, friend: Friend) {
  if (!canReadChat(salon, me, friend)) throw new Refusal('AUTHORITY_FAIL', '您没有权限查看该聊天')
}

export function refuseOfflineAccount({ salon }: Pick<Call, 'salon'>, shopWechatId: unknown) {
  const account = salon.serviceAccounts.get(Number(shopWechatId))
  if (account && account.loginStatus !== 'ONLINE') throw new Refusal('SHOP_WECHAT_IS_OFFLINE', '客服号已离线，请重新登录后再试')
}

function toSession({ salon }: Call, { id, friend, messages, unRead }: Chat): WechatSession {
  const { id: customerWechatId, receives: _, ...contact } = friend
  const last = messages.at(-1)
  return {
    ...contact,
    id,
    customerWechatId,
    customer: salon.customers.get(friend.customerId!),
    unReadCount: unRead,
    lastMsgContent: last?.content,
    lastMsgType: last?.msgType,
    lastMsgTime: last?.sendTime,
    lastMsgDuration: last?.msgDuration,
    lastMsgSend: last?.userId && last.isSend !== 'Y' ? 'N' : 'Y',
  }
}

export const chatRoutes: Routes = withPermission('chatOnWechat', ({ forStaff }, { sockets }) => {
  function openRequestedChat(call: Call, { sessionId, customerWechatId }: { sessionId?: unknown; customerWechatId?: unknown }) {
    const { chats, friends, openChat } = wechatOf(call.salon)
    const friend = friends.get(Number(customerWechatId))
    const chat = found(chats.get(Number(sessionId)) ?? (friend && openChat(friend)))
    refuseUnreadableChat(call, chat.friend)
    return chat
  }

  function findSentMessage(call: Call, id: unknown) {
    const { chat, message } = found(wechatOf(call.salon).findMessage(id))
    refuseUnreadableChat(call, chat.friend)
    if (!message.userId) throw new Refusal('AUTHORITY_FAIL', '您没有操作权限')
    return { chat, message }
  }

  forStaff<typeof getWechatSessions>('GET /wechat/{merchantId}/wechat_session', call => {
    const isListed = createFriendFilter(call, call.query)
    refuseOfflineAccount(call, call.query.shopWechatId)
    const sessions = wechatOf(call.salon)
      .chats.where(({ friend, messages }) => messages.length > 0 && isListed(friend))
      .sort((one, other) => other.messages.at(-1)!.sendTime - one.messages.at(-1)!.sendTime)
    const { content, count } = page(sessions, call.query)
    return ok(
      content.map(chat => toSession(call, chat)),
      { count },
    )
  })

  forStaff<typeof getWechatUnreadCount>('GET /wechat/{merchantId}/un_read_count', call => ok(countUnread(call, call.query)))

  forStaff<typeof getWechatChatList>('GET /wechat/{merchantId}/chat_list', call => {
    const { salon, query } = call
    const { friend, messages } = openRequestedChat(call, query)
    const keyword = String(query.keyWord ?? '')
    const { content, count } = page(messages.filter(message => searchableText(message).includes(keyword)).reverse(), query)
    const sender = { customer: salon.customers.get(friend.customerId!), smallHeadImgUrl: friend.smallHeadImgUrl }
    return ok(
      content.map(message => ({ ...message, ...(!message.userId && sender) })),
      { count },
    )
  })

  forStaff<typeof updateWechatChatStatus>('PATCH /wechat/{merchantId}/chat_status', readChat, call => {
    const chat = openRequestedChat(call, call.body)
    if (chat.unRead) call.announceChange('READ', chat.friend.shopId)
    chat.unRead = 0
    const { customerId, nickName, remark, shopId, wechatId, smallHeadImgUrl } = chat.friend
    return ok({ customerId, customer: call.salon.customers.get(customerId!), nickName, remark, shopId, wechatId, smallHeadImgUrl })
  })

  forStaff<typeof sendWechatChatMessage>('POST /wechat/{merchantId}/chat', chatPost, call => {
    const { salon, me, body } = call
    const { msgType, content } = body
    const { findRecipient, openChat, addMessage } = wechatOf(salon)
    const friend = findRecipient(body)
    refuseUnreadableChat(call, friend)
    if (!content || !['TEXT', 'IMAGE'].includes(msgType!)) throw new Refusal('INVALID_PARAMS', '消息内容为空')
    refuseOfflineAccount(call, friend.shopWechatId)
    const chat = openChat(friend)
    const sendTime = Number(body.sendTime) || Date.now()
    const user = { id: me.id, name: me.name }
    const message = addMessage(chat, { msgType: msgType!, content, sendTime, userId: me.id, user })
    deliverMessage(salon, sockets, chat, message)
    return ok({ id: message.id, isSend: message.isSend })
  })

  forStaff<typeof resendWechatChatMessage>('POST /wechat/{merchantId}/chat/:id', call => {
    const { chat, message } = findSentMessage(call, call.id)
    refuseOfflineAccount(call, chat.friend.shopWechatId)
    if (message.isSend === 'Y') return ok()
    // Moves the message to the end of the chat, because the customer receives it only now.
    chat.messages.splice(chat.messages.indexOf(message), 1)
    chat.messages.push(message)
    message.sendTime = Date.now()
    return ok(null, deliverMessage(call.salon, sockets, chat, message, { isFirstTry: false }) ? {} : { message: '对方已不是您的好友' })
  })

  forStaff<typeof revokeWechatChatMessage>('POST /wechat/{merchantId}/revokMsg', messageToRevoke, call => {
    const { chat, message } = findSentMessage(call, call.body.id)
    refuseOfflineAccount(call, chat.friend.shopWechatId)
    if (message.isSend !== 'Y' || Date.now() - message.sendTime > recallTime) throw new Refusal('REVOK_FAIL', '消息发送超过2分钟，无法撤回')
    message.isRevok = 'Y'
    announceMessage(call.salon, sockets, chat, message, { optType: 'REVOK' })
    return ok()
  })

  forStaff<typeof getWechatScripts>('GET /wechat/wechat_script', ({ query }) => {
    const parentId = Number(query.parentId) as Id
    const { content: lists, count } = page(
      scripts.filter(each => !parentId || each.parentId === parentId),
      query,
    )
    return ok({ groups: scriptGroups, lists }, { count })
  })
})
