import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs } from '@/core/wire'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import type { Sockets } from '../sockets'
import { canReadChat } from './access'
import type { Chat } from './chats'
import { createAnswers } from './sample-talks'
import { wechatOf } from './wechat'

/** Milliseconds until the simulated customer answers a message. */
const answerDelay = 2500

interface MessageEvent {
  /** Whether the message was sent by an employee, received from the customer, or revoked. */
  optType: 'SEND' | 'RECEIVE' | 'REVOK'
  /** Set if the server has written the message, because an employee gave the customer a coupon or made a booking. */
  sendType?: 'COUPON' | 'RESERVATION'
}

/** Sends an event about a message to all employees who may read the chat. */
export function announceMessage(salon: Salon, sockets: Sockets, { friend }: Chat, message: ChatMessage, event: MessageEvent) {
  const { id, userId } = message
  const { shopId, id: customerWechatId } = friend
  const ext = { ...event, id, customerWechatId, wechatHistory: message, ...(userId && { createUser: { id: userId } }) }
  sockets.pushToReaders(salon.id, staff => canReadChat(salon, staff, friend), { status: 'SUCCESS', title: '新的微信消息', shopId, ext })
}

/**
 * Adds messages from a customer and announces them. On a bad connection, events can arrive twice or in the wrong order, which
 * tests can simulate.
 */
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

/** Makes the customer answer a message after some seconds, unless the message has been revoked. */
export function scheduleAnswer(salon: Salon, sockets: Sockets, chat: Chat, message: ChatMessage) {
  setTimeout(() => {
    if (message.isRevok === 'Y') return
    const count = chat.messages.length
    receiveMessages(salon, sockets, chat, createAnswers(message, count), { isTwice: count % 4 === 0, isReversed: true })
  }, answerDelay).unref()
}

/**
 * Sends a customer a message about a coupon or booking that an employee has created from the chat. The employee is the sender.
 */
export function sendChatNotice(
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
  if (!friend || !canReadChat(salon, me, friend) || salon.serviceAccounts.get(friend.shopWechatId)?.loginStatus !== 'ONLINE') return
  const chat = openChat(friend)
  const user = { id: me.id, name: me.name }
  const content = [text, schemeUrl].filter(Boolean).join('\n')
  const message = addMessage(chat, { msgType: 'TEXT', content, sendTime, isSend: 'Y', userId: me.id, user })
  announceMessage(salon, sockets, chat, message, { optType: 'SEND', sendType })
}
