import type {
  getWechatChatList, getWechatScripts, getWechatSessions, getWechatUnreadCount, resendWechatChatMessage, revokeWechatChatMessage,
  sendWechatChatMessage, updateWechatChatStatus,
} from '@/core/calls/wechat'
import type { ChatMessage, WechatSession } from '@/core/records/wechat'
import type { Id } from '@/core/wire'
import type { Routes, StaffCall } from '../api'
import { found, ok, page, Refusal } from '../replies'
import { minute } from '../salon/time'
import { listOf } from '../scope'
import { seesShop } from '../sign-in/roles'
import type { Chat } from './chats'
import { letHerAnswer, tellOfMessage } from './delivery'
import type { Friend } from './friends'
import { scriptGroups, scripts } from './scripts'
import { wechatOf } from './wechat'

type Call = Pick<StaffCall, 'salon' | 'me'>

/** As long as WeChat lets a message be taken back, and the way it takes. */
const revocable = 2 * minute + 5000

/** Whose contacts and chats a list is about. Those whom nobody has linked to a customer yet are everybody's. */
export function isFriendMeant({ salon, me }: Call, query: { shopId?: unknown; shopWechatId?: unknown; userNos?: unknown; departmentNo?: unknown; bindStatus?: unknown }) {
  const { shopId, shopWechatId, userNos, departmentNo, bindStatus } = query
  const nos = listOf(userNos)
  return (friend: Friend) => {
    const customer = salon.customers.get(friend.customerId!)
    return friend.shopId === Number(shopId) && seesShop(me, friend.shopId)
      && (!Number(shopWechatId) || friend.shopWechatId === Number(shopWechatId))
      && (!bindStatus || !!customer === (bindStatus === 'Y'))
      && (!departmentNo || !customer || customer.departmentNo === departmentNo)
      && (!nos.length || !customer || customer.users.some(({ no }) => nos.includes(no)))
  }
}

export function requireOnline({ salon }: Pick<Call, 'salon'>, shopWechatId: unknown) {
  const account = salon.serviceAccounts.get(Number(shopWechatId))
  if (account && account.loginStatus !== 'ONLINE') throw new Refusal('SHOP_WECHAT_IS_OFFLINE', '客服号已离线，请重新登录后再试')
}

function toSession({ salon }: Call, { id, friend, messages, unRead }: Chat): WechatSession {
  const { id: customerWechatId, hears: _, ...who } = friend
  const last = messages.at(-1)
  return {
    ...who, id, customerWechatId, customer: salon.customers.get(friend.customerId!), unReadCount: unRead,
    lastMsgContent: last?.content, lastMsgType: last?.msgType, lastMsgTime: last?.sendTime, lastMsgDuration: last?.msgDuration,
    lastMsgSend: last?.userId && last.isSend !== 'Y' ? 'N' : 'Y',
  }
}

/** What staff and customers write to each other. */
export const chatRoutes: Routes = ({ forStaff }, { sockets }) => {
  /** The chat of a session, or with a contact. */
  function chatMeant({ salon, me }: Call, { sessionId, customerWechatId }: { sessionId?: unknown; customerWechatId?: unknown }) {
    const { find, friends, chatWith } = wechatOf(salon)
    const friend = friends.get(Number(customerWechatId))
    const chat = found(find(sessionId) ?? (friend && chatWith(friend)))
    if (!seesShop(me, chat.friend.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    return chat
  }

  function messageMeant({ salon, me }: Call, id: unknown) {
    const { chat, message } = found(wechatOf(salon).messageOf(id))
    if (!message.userId || !seesShop(me, chat.friend.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有操作权限')
    return { chat, message }
  }

  /** Gives a message to WeChat; it says whether she got it. */
  function deliver({ salon }: Call, chat: Chat, message: ChatMessage, isFirst: boolean) {
    const { failing } = wechatOf(salon)
    const { hears } = chat.friend
    const isLost = hears === 'never' || (isFirst && (hears === 'late' || failing.next > 0))
    if (isLost && !hears) failing.next -= 1
    message.isSend = isLost ? 'N' : 'Y'
    tellOfMessage(salon, sockets, chat, message, { optType: 'SEND' })
    if (!isLost) letHerAnswer(salon, sockets, chat, message)
    return !isLost
  }

  forStaff<typeof getWechatSessions>('GET /wechat/{merchantId}/wechat_session', call => {
    const isMeant = isFriendMeant(call, call.query)
    requireOnline(call, call.query.shopWechatId)
    const sessions = wechatOf(call.salon).chats.where(({ friend, messages }) => messages.length > 0 && isMeant(friend))
      .sort((one, other) => other.messages.at(-1)!.sendTime - one.messages.at(-1)!.sendTime)
    const { content, count } = page(sessions, call.query)
    return ok(content.map(chat => toSession(call, chat)), { count })
  })

  forStaff<typeof getWechatUnreadCount>('GET /wechat/{merchantId}/un_read_count', call => {
    // Everybody asks with her own number; a manager's stands for all chats that she sees.
    const isManager = call.role === 'MERCHANT' || call.role === 'SHOP'
    const isMeant = isFriendMeant(call, { ...call.query, ...(isManager && { userNos: '' }) })
    return ok(wechatOf(call.salon).chats.where(({ friend }) => isMeant(friend)).reduce((sum, { unRead }) => sum + unRead, 0))
  })

  forStaff<typeof getWechatChatList>('GET /wechat/{merchantId}/chat_list', call => {
    const { salon, query } = call
    const { friend, messages } = chatMeant(call, query)
    const word = String(query.keyWord ?? '')
    const { content, count } = page(messages.filter(({ content = '' }) => content.includes(word)).reverse(), query)
    const her = { customer: salon.customers.get(friend.customerId!), smallHeadImgUrl: friend.smallHeadImgUrl }
    return ok(content.map(message => ({ ...message, ...(!message.userId && her) })), { count })
  })

  forStaff<typeof updateWechatChatStatus>('PATCH /wechat/{merchantId}/chat_status', call => {
    const chat = chatMeant(call, call.body)
    chat.unRead = 0
    const { customerId, nickName, remark, shopId, wechatId, smallHeadImgUrl } = chat.friend
    return ok({ customerId, customer: call.salon.customers.get(customerId!), nickName, remark, shopId, wechatId, smallHeadImgUrl })
  })

  forStaff<typeof sendWechatChatMessage>('POST /wechat/{merchantId}/chat', call => {
    const { salon, me, body } = call
    const { msgType, content } = body
    const { friendMeant, chatWith, write } = wechatOf(salon)
    const friend = found(friendMeant(body))
    if (!seesShop(me, friend.shopId)) throw new Refusal('AUTHORITY_FAIL', '您没有该门店的权限')
    if (!content || !['TEXT', 'IMAGE'].includes(msgType!)) throw new Refusal('INVALID_PARAMS', '消息内容为空')
    requireOnline(call, friend.shopWechatId)
    const chat = chatWith(friend)
    const sendTime = Number(body.sendTime) || Date.now()
    // The same again: its answer was lost on the way.
    const known = chat.messages.find(each => each.userId === me.id && each.sendTime === sendTime && each.content === content)
    if (known) return ok({ id: known.id, isSend: known.isSend })
    const user = { id: me.id, name: me.name }
    const message = write(chat, { msgType: msgType!, content, sendTime, userId: me.id, user })
    deliver(call, chat, message, true)
    return ok({ id: message.id, isSend: message.isSend })
  })

  forStaff<typeof resendWechatChatMessage>('POST /wechat/{merchantId}/chat/:id', call => {
    const { chat, message } = messageMeant(call, call.id)
    requireOnline(call, chat.friend.shopWechatId)
    if (message.isSend === 'Y') return ok()
    // She gets it now, whenever it was written.
    chat.messages.splice(chat.messages.indexOf(message), 1)
    chat.messages.push(message)
    message.sendTime = Date.now()
    return ok(null, deliver(call, chat, message, false) ? {} : { message: '对方已不是您的好友' })
  })

  forStaff<typeof revokeWechatChatMessage>('POST /wechat/{merchantId}/revokMsg', call => {
    const { chat, message } = messageMeant(call, call.body.id)
    requireOnline(call, chat.friend.shopWechatId)
    if (message.isSend !== 'Y' || Date.now() - message.sendTime > revocable) throw new Refusal('REVOK_FAIL', '消息发送超过2分钟，无法撤回')
    message.isRevok = 'Y'
    tellOfMessage(call.salon, sockets, chat, message, { optType: 'REVOK' })
    return ok()
  })

  forStaff<typeof getWechatScripts>('GET /wechat/wechat_script', ({ query }) => {
    const parentId = Number(query.parentId) as Id
    const { content: lists, count } = page(scripts.filter(each => !parentId || each.parentId === parentId), query)
    return ok({ groups: scriptGroups, lists }, { count })
  })
}
