import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs, Id } from '@/core/wire'
import { createRandom } from '../demo/random'
import type { Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'
import { day, hour, minute } from '../salon/time'
import { showcase, type Friend } from './friends'
import { everything, talks, type Line } from './sample-talks'

/** What two have written to each other. */
export interface Chat {
  id: Id
  friend: Friend
  messages: ChatMessage[]
  unRead: number
}

/** So many of an account's friends have written lately: every n-th. */
const share = 4

export type Chats = ReturnType<typeof createChats>

/** All chats of a salon's service accounts, their messages in the order in which they were written. */
export function createChats(salon: Salon, friends: Table<Friend>, now: EpochMs) {
  // Ids unlike those of the contacts, so that nobody can take one for the other.
  const chats = new Table<Chat>(firstId(salon.id) + 50_000)
  const byFriend = new Map<Id, Chat>()
  let lastId = firstId(salon.id)

  function chatWith(friend: Friend): Chat {
    const known = byFriend.get(friend.id)
    if (known) return known
    const chat = chats.add({ friend, messages: [], unRead: 0 })
    byFriend.set(friend.id, chat)
    return chat
  }

  /** Keeps a message at its time: its sender's clock may be behind. */
  function write(chat: Chat, fields: Omit<ChatMessage, 'id'>): ChatMessage {
    const message = { id: ++lastId, shopWechatId: chat.friend.shopWechatId, ...fields }
    const { length } = chat.messages.filter(({ sendTime }) => sendTime <= message.sendTime)
    chat.messages.splice(length, 0, message)
    if (!message.userId) chat.unRead += 1
    return message
  }

  /** Who of the staff writes to her: her beautician, or her adviser. */
  function writerTo({ customerId, shopId }: Friend) {
    const nos = salon.customers.get(customerId!)?.users.map(({ no }) => no) ?? []
    const ofShop = salon.staff.where(each => each.shopId === shopId)
    const { id, name } = ofShop.find(({ no }) => no === nos.at(-1)) ?? ofShop[0]
    return { userId: id, user: { id, name } }
  }

  /** Lives through a talk that ended so long ago. */
  function talk(friend: Friend, lines: Line[], ago: number) {
    const chat = chatWith(friend)
    const writer = writerTo(friend)
    let sendTime = now - ago - lines.reduce((sum, { after = minute / 2 }) => sum + after, 0)
    for (const { by, after = minute / 2, msgType = 'TEXT', ...line } of lines) {
      sendTime += after
      write(chat, { msgType, sendTime, ...(by === 'us' && { isSend: 'Y', ...writer }), ...line })
    }
    const answered = chat.messages.map(({ userId }) => !!userId).lastIndexOf(true)
    chat.unRead = chat.messages.length - 1 - answered
  }

  const random = createRandom(salon.id + 6)
  for (const friend of friends.values()) {
    const isShown = salon.customers.get(friend.customerId!)?.mobile === showcase
    if (isShown) talk(friend, everything, 12 * minute)
    else if (friend.id % share === 0 || !friend.customerId) {
      for (const ago of [random.between(20, 60) * day, random.between(1, 12) * day + random.between(0, 9) * hour]) {
        talk(friend, random.pick(talks), ago)
      }
    }
  }

  return {
    chats,
    chatWith,
    write,
    find: (id: unknown) => chats.get(Number(id)),
    /** A message, and the chat that it stands in. */
    messageOf(id: unknown) {
      for (const chat of chats.values()) {
        const message = chat.messages.find(each => each.id === Number(id))
        if (message) return { chat, message }
      }
    },
  }
}
