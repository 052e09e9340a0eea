import type { ChatMessage } from '@/core/records/wechat'
import type { Id } from '@/core/wire'
import { Refusal } from '../replies'
import type { Staff } from '../salon/records'
import type { Salon } from '../salon/salon'
import type { Sockets } from '../sockets'
import { canReadChat } from './access'
import type { Chat } from './chats'
import { createAnswers } from './sample-talks'
import { wechatOf } from './wechat'

/** Time until the simulated customer answers a message, in milliseconds. */
const answerDelay = 2500

interface MessageEvent {
  optType: 'SEND' | 'RECEIVE' | 'REVOK'
  /** Set if the server has written the message, to tell the customer of a coupon or a booking. */
  sendType?: 'COUPON' | 'RESERVATION'
}

/**
 * Sends an event about a message to all connected employees who may see the chat, so that it appears there. Doesn't send the message to
 * the customer.
 */
export function announceMessage(salon: Salon, sockets: Sockets, { friend }: Chat, message: ChatMessage, event: MessageEvent) {
  const { id, userId } = message
  const { shopId, id: customerWechatId } = friend
  const ext = { ...event, id, customerWechatId, wechatHistory: message, ...(userId && { createUser: { id: userId } }) }
  sockets.pushToReaders(salon.id, staff => canReadChat(salon, staff, friend), { status: 'SUCCESS', title: '新的微信消息', shopId, ext })
}

/**
 * Adds texts from a customer to the chat, and notifies the employees. `isTwice` and `isReversed` simulate a bad connection, on which events
 * arrive twice or in the wrong order.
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

export function scheduleAnswer(salon: Salon, sockets: Sockets, chat: Chat, message: ChatMessage) {
  setTimeout(() => {
    if (message.isRevok === 'Y') return
    const count = chat.messages.length
    receiveMessages(salon, sockets, chat, createAnswers(message, count), { isTwice: count % 4 === 0, isReversed: true })
  }, answerDelay).unref()
}

/**
 * Sends an employee's message, which has to be in the chat already, and returns whether the customer receives it. Some simulated failures
 * only happen if `isFirstTry`.
 */
export function deliverMessage(
  salon: Salon,
  sockets: Sockets,
  chat: Chat,
  message: ChatMessage,
  { isFirstTry = true, sendType }: { isFirstTry?: boolean } & Pick<MessageEvent, 'sendType'> = {},
) {
  const { failing } = wechatOf(salon)
  const { receives, shopWechatId } = chat.friend
  const isOffline = salon.serviceAccounts.get(shopWechatId)?.loginStatus !== 'ONLINE'
  const fails = !isOffline && !receives && isFirstTry && failing.next > 0
  if (fails) failing.next -= 1
  const isLost = isOffline || fails || receives === 'never' || (isFirstTry && receives === 'late')
  message.isSend = isLost ? 'N' : 'Y'
  announceMessage(salon, sockets, chat, message, { optType: 'SEND', ...(sendType && { sendType }) })
  if (!isLost) scheduleAnswer(salon, sockets, chat, message)
  return !isLost
}

interface ChatAddress {
  toWxId?: unknown
  shopWechatId?: unknown
  schemeUrl?: unknown
}

/**
 * Returns a function that sends the customer a message about a coupon or booking if an employee has created it from a chat, and otherwise
 * does nothing. Refuses the request if the user may not read the chat, or if the chat's contact isn't linked to this customer any more,
 * because another person would get the message.
 */
export function prepareChatNotice(
  salon: Salon,
  sockets: Sockets,
  me: Staff,
  { schemeUrl = '', ...to }: ChatAddress,
  customerId: Id | null | undefined,
) {
  if (!to.toWxId) return () => undefined
  const { findRecipient, openChat, addMessage } = wechatOf(salon)
  const friend = findRecipient(to)
  if (friend.customerId !== customerId || !canReadChat(salon, me, friend))
    throw new Refusal('CONTACT_CHANGED', '该微信联系人已不再绑定该顾客，请重新打开聊天')
  return (sendType: MessageEvent['sendType'], text: string) => {
    const chat = openChat(friend)
    const content = [text, schemeUrl].filter(Boolean).join('\n')
    const user = { id: me.id, name: me.name }
    const message = addMessage(chat, { msgType: 'TEXT', content, sendTime: Date.now(), userId: me.id, user })
    deliverMessage(salon, sockets, chat, message, { sendType })
  }
}
