import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs } from '@/core/wire'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import type { Sockets } from '../sockets'
import { mayReadChat } from './access'
import type { Chat } from './chats'
import { answerTo } from './sample-talks'
import { wechatOf } from './wechat'

/** Milliseconds until a customer answers. */
const answersAfter = 2500

interface MessageEvent {
  /** Sent by an employee, received from the customer, or revoked. */
  optType: 'SEND' | 'RECEIVE' | 'REVOK'
  /** Set if the salon has written the message itself, after a coupon or a booking. */
  sendType?: 'COUPON' | 'RESERVATION'
}

/** Sends a live event about a message to the employees who may read the chat. */
export function announceMessage(salon: Salon, sockets: Sockets, { friend }: Chat, message: ChatMessage, event: MessageEvent) {
  const { id, userId } = message
  const { shopId, id: customerWechatId } = friend
  const ext = { ...event, id, customerWechatId, wechatHistory: message, ...(userId && { createUser: { id: userId } }) }
  sockets.pushToReaders(salon.id, staff => mayReadChat(salon, staff, friend), { status: 'SUCCESS', title: '新的微信消息', shopId, ext })
}

/** Adds messages from a customer. Connections are unreliable: an event can come twice, or before the one that precedes it. */
export function receiveMessages(
  salon: Salon,
  sockets: Sockets,
  chat: Chat,
  texts: string[],
  { sendTime = Date.now(), isTwice = false, isReversed = false } = {},
) {
  const messages = texts.map((content, index) => wechatOf(salon).addMessage(chat, { msgType: 'TEXT', content, sendTime: sendTime + index }))
  for (const message of isReversed ? [...messages].reverse() : messages) {
    announceMessage(salon, sockets, chat, message, { optType: 'RECEIVE' })
    if (isTwice) announceMessage(salon, sockets, chat, message, { optType: 'RECEIVE' })
  }
  return messages
}

/** Lets the customer answer a message after a moment, unless it was revoked. */
export function answerSoon(salon: Salon, sockets: Sockets, chat: Chat, message: ChatMessage) {
  setTimeout(() => {
    if (message.isRevok === 'Y') return
    const count = chat.messages.length
    receiveMessages(salon, sockets, chat, answerTo(message, count), { isTwice: count % 4 === 0, isReversed: true })
  }, answersAfter).unref()
}

/** Sends a customer the message about a coupon or booking that an employee has made from the chat, in the employee's name. */
export function sendNotice(
  salon: Salon,
  sockets: Sockets,
  me: Staff,
  { schemeUrl = '', ...to }: { toWxId?: unknown; shopWechatId?: unknown; schemeUrl?: unknown },
  sendType: 'COUPON' | 'RESERVATION',
  text: string,
  sendTime: EpochMs = Date.now(),
) {
  const { findRecipient, openChat, addMessage } = wechatOf(salon)
  const friend = findRecipient(to)
  if (!friend || !mayReadChat(salon, me, friend) || salon.serviceAccounts.get(friend.shopWechatId)?.loginStatus !== 'ONLINE') return
  const chat = openChat(friend)
  const user = { id: me.id, name: me.name }
  const content = [text, schemeUrl].filter(Boolean).join('\n')
  const message = addMessage(chat, { msgType: 'TEXT', content, sendTime, isSend: 'Y', userId: me.id, user })
  announceMessage(salon, sockets, chat, message, { optType: 'SEND', sendType })
}
