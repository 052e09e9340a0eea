import type { ChatMessage, QuotedReply } from '@/core/records/wechat'
import type { EpochMs, Id } from '@/core/wire'
import { body } from '../config/organisation'
import { createRandom } from '../demo/random'
import { subtractWorkingHours } from '../demo/working-hours'
import type { Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'
import { day, midnight, minute } from '../salon/time'
import { showcaseMobile, type Friend } from './friends'
import { sampleTalks, showcaseTalk, visitTalks, type Line } from './sample-talks'

/**
 * Time in which a message can be recalled, in milliseconds. WeChat allows two minutes; the additional seconds are for the transfer of the
 * request. The app offers it for two minutes (`web/wechat/messages/message-menu.vue`).
 */
export const recallTime = 2 * minute + 5000

export interface Chat {
  id: Id
  friend: Friend
  /** Sorted by time, the latest last. */
  messages: ChatMessage[]
  unRead: number
}

/**
 * Returns the text of a message that a search in the chat looks through. Pictures and recordings have none, because their content is the
 * address of a file.
 */
export function searchableText({ msgType, content = '' }: ChatMessage) {
  if (['IMAGE', 'GIF', 'VOICE'].includes(msgType)) return ''
  if (msgType !== 'QUOTE_MSG') return content
  const { content: reply = '', displayTextContent = '' } = JSON.parse(content) as QuotedReply
  return `${reply}\n${displayTextContent}`
}

/** Creates the chats with these contacts, with conversations for the demo, and returns the functions that find and change them. */
export function createChats(salon: Salon, friends: Table<Friend>, now: EpochMs) {
  // The ids of chats and contacts are different, so that tests fail if the app mixes them up.
  const chats = new Table<Chat>(firstId(salon.id) + 50_000)
  const byFriend = new Map<Id, Chat>()
  let lastId = firstId(salon.id)

  /** Returns the chat with a contact. If there is none, adds an empty one. */
  function openChat(friend: Friend): Chat {
    const known = byFriend.get(friend.id)
    if (known) return known
    const chat = chats.add({ friend, messages: [], unRead: 0 })
    byFriend.set(friend.id, chat)
    return chat
  }

  /** Adds a message to a chat, at the place that corresponds to its `sendTime`. Doesn't notify anyone. */
  function addMessage(chat: Chat, fields: Omit<ChatMessage, 'id'>): ChatMessage {
    const message = { id: ++lastId, shopWechatId: chat.friend.shopWechatId, ...fields }
    const { length } = chat.messages.filter(({ sendTime }) => sendTime <= message.sendTime)
    chat.messages.splice(length, 0, message)
    if (!message.userId) chat.unRead += 1
    return message
  }

  /** Returns the employee who writes to a contact in the demo: the customer's beautician or, if there is none, the adviser. */
  function findResponsibleEmployee({ customerId, shopId }: Friend): Pick<ChatMessage, 'userId' | 'user'> {
    const nos = salon.customers.get(customerId!)?.users.map(({ no }) => no) ?? []
    const ofShop = salon.staff.where(each => each.shopId === shopId)
    const { id, name } = ofShop.find(({ no }) => no === nos.at(-1)) ?? ofShop[0]!
    return { userId: id, user: { id, name } }
  }

  /**
   * Adds a conversation whose last message was sent at `end`. The customer's messages since the last reply are unread, unless the
   * conversation ended before yesterday.
   */
  function addConversation(friend: Friend, lines: Line[], end: EpochMs) {
    const chat = openChat(friend)
    const writer = findResponsibleEmployee(friend)
    let sendTime = end - lines.reduce((sum, { after = minute / 2 }) => sum + after, 0)
    for (const { by, after = minute / 2, msgType = 'TEXT', ...line } of lines) {
      sendTime += after
      addMessage(chat, { msgType, sendTime, ...(by === 'staff' && { isSend: 'Y', ...writer }), ...line })
    }
    const answered = chat.messages.map(({ userId }) => !!userId).lastIndexOf(true)
    const isRead = end < midnight(now, -1)
    chat.unRead = isRead ? 0 : chat.messages.length - 1 - answered
  }

  const random = createRandom(salon.id + 6)
  for (const friend of friends.values()) {
    const customer = salon.customers.get(friend.customerId!)
    // The showcase customer gets a long conversation. A quarter of the other customers, and all contacts who aren't linked to a
    // customer, get two short ones.
    if (customer?.mobile === showcaseMobile) addConversation(friend, showcaseTalk, now - 12 * minute)
    else if (friend.id % 4 === 0 || !friend.customerId) {
      addConversation(friend, random.pick(sampleTalks), subtractWorkingHours(now - random.between(20, 60) * day, random.between(0, 9)))
      const { lastServiceTime = 0, departmentNo } = customer ?? {}
      const afterVisit = lastServiceTime + random.between(3 * 60, 4 * 60) * minute
      const hasCome = afterVisit > midnight(now, -10) && afterVisit < now
      const talks = hasCome ? visitTalks[departmentNo === body ? 'body' : 'face'] : sampleTalks
      const end = hasCome ? afterVisit : subtractWorkingHours(now - random.between(1, 12) * day, random.between(0, 9))
      addConversation(friend, random.pick(talks), end)
    }
  }

  return {
    chats,
    openChat,
    eraseChat({ id }: Friend) {
      chats.delete(byFriend.get(id)?.id ?? 0)
      byFriend.delete(id)
    },
    addMessage,
    findMessage(id: unknown) {
      for (const chat of chats.values()) {
        const message = chat.messages.find(each => each.id === Number(id))
        if (message) return { chat, message }
      }
    },
  }
}
