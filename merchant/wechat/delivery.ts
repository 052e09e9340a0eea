import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs, Id } from '@/core/wire'
import type { Salon } from '../salon/salon'
import type { Sockets } from '../sockets'
import type { Chat } from './chats'
import { answerTo } from './sample-talks'
import { wechatOf } from './wechat'

/** A customer thinks for so long before she answers. */
const thinks = 2500

interface News {
  /** "SEND" is the staff's own, "RECEIVE" hers, "REVOK" one that was taken back. */
  optType: 'SEND' | 'RECEIVE' | 'REVOK'
  /** The salon has written it by itself, when somebody gave her coupons or booked her. */
  sendType?: 'COUPON' | 'RESERVATION'
}

/** Lets the screens of a shop's staff know of a message. Head office belongs to no shop, and looks at all of them. */
export function tellOfMessage(salon: Salon, sockets: Sockets, { friend }: Chat, message: ChatMessage, news: News) {
  const { id, userId } = message
  const { shopId, id: customerWechatId } = friend
  const ext = { ...news, id, customerWechatId, wechatHistory: message, ...(userId && { createUser: { id: userId } }) }
  for (const to of [shopId, undefined]) {
    sockets.pushEvent({ merchantId: salon.id, shopId: to }, { status: 'SUCCESS', title: '新的微信消息', shopId, ext })
  }
}

/** She writes. Lines are long: now and then a message comes twice, or behind the one after it. */
export function hearFrom(salon: Salon, sockets: Sockets, chat: Chat, texts: string[], { sendTime = Date.now(), isTwice = false, isTurned = false } = {}) {
  const messages = texts.map((content, index) => wechatOf(salon).write(chat, { msgType: 'TEXT', content, sendTime: sendTime + index }))
  for (const message of isTurned ? [...messages].reverse() : messages) {
    tellOfMessage(salon, sockets, chat, message, { optType: 'RECEIVE' })
    if (isTwice) tellOfMessage(salon, sockets, chat, message, { optType: 'RECEIVE' })
  }
  return messages
}

/** She has got a message and answers it in a moment, unless it was taken back. */
export function letHerAnswer(salon: Salon, sockets: Sockets, chat: Chat, message: ChatMessage) {
  setTimeout(() => {
    if (message.isRevok === 'Y') return
    const count = chat.messages.length
    hearFrom(salon, sockets, chat, answerTo(message, count), { isTwice: count % 4 === 0, isTurned: true })
  }, thinks).unref()
}

/** What the salon writes by itself, in the name of whoever gave or booked something in a chat. */
export function writeForStaff(
  salon: Salon,
  sockets: Sockets,
  me: { id: Id; name: string },
  { schemeUrl = '', ...to }: { toWxId?: unknown; shopWechatId?: unknown; schemeUrl?: unknown },
  sendType: 'COUPON' | 'RESERVATION',
  text: string,
  sendTime: EpochMs = Date.now(),
) {
  const { friendMeant, chatWith, write } = wechatOf(salon)
  const friend = friendMeant(to)
  if (!friend || salon.serviceAccounts.get(friend.shopWechatId)?.loginStatus !== 'ONLINE') return
  const chat = chatWith(friend)
  const user = { id: me.id, name: me.name }
  const message = write(chat, { msgType: 'TEXT', content: [text, schemeUrl].filter(Boolean).join('\n'), sendTime, isSend: 'Y', userId: me.id, user })
  tellOfMessage(salon, sockets, chat, message, { optType: 'SEND', sendType })
}
