import { computed, shallowRef } from 'vue'
import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs, Id } from '@/core/wire'

export interface StoredMessage extends ChatMessage {
  /** A picture that was sent from this device, as a `data:` address. */
  local?: string
}

/** A message that is being sent or couldn't be sent. It has no id yet. */
export interface Outgoing extends Omit<StoredMessage, 'id'> {
  /** Identifies the message on this device, such as "new-1". */
  key: string
  hasFailed: boolean
  /** Id of the request that sends this message. Removed if the server refuses the message, because the next attempt is a new request. */
  requestId?: string
}

export interface Row {
  key: Id | string
  message: Omit<StoredMessage, 'id'> & { id?: Id }
  state?: 'sending' | 'failed'
}

/** Maximum difference in milliseconds between the clocks of this device and the server. */
const maxClockDifference = 60_000

const compareMessages = (one: Row['message'], other: Row['message']) =>
  one.sendTime - other.sendTime || (one.id ?? Infinity) - (other.id ?? Infinity) || 0

/**
 * Returns the known message with the update, which can't mark the message as undelivered or as not recalled, or give it an earlier time. An
 * update that only changes nested records such as `user` is ignored.
 */
function merge(known: StoredMessage, update: StoredMessage): StoredMessage {
  const merged = { ...known, ...update, sendTime: Math.max(known.sendTime, update.sendTime) }
  if (known.isSend === 'Y') merged.isSend = 'Y'
  if (known.isRevok === 'Y') merged.isRevok = 'Y'
  const names = Object.keys(merged) as (keyof StoredMessage)[]
  // Returns the known object if nothing has changed, so that the message isn't rendered again.
  return names.every(name => merged[name] === known[name] || typeof merged[name] === 'object') ? known : merged
}

/** Whether a received message is the same as an outgoing one. Compares sender, content and time, because outgoing messages have no id. */
const isSame = (sent: Outgoing, { userId, msgType, content, sendTime }: ChatMessage) =>
  sent.userId === userId && sent.msgType === msgType && sent.content === content && Math.abs(sent.sendTime - sendTime) < maxClockDifference

const withoutKey = ({ key: _, hasFailed: __, requestId: ___, ...message }: Partial<Outgoing> & Omit<StoredMessage, 'id'>) => message

/** Rows by message. They are reused, so that a new message doesn't render the others again. */
const rowsByMessage = new WeakMap<StoredMessage, Row>()
function toRow(message: StoredMessage): Row {
  const known = rowsByMessage.get(message)
  if (known) return known
  const row = { key: message.id, message }
  rowsByMessage.set(message, row)
  return row
}

/** Whether a message counts as a text. Texts have a menu to copy or recall them. */
export const isText = ({ message }: Row) => ['TEXT', 'QUOTE_MSG', 'UNKNOWN_MSG'].includes(message.msgType)

/** Stores a chat's messages in the order in which they were written. They can be received late or twice. */
export function createMessageStore() {
  const received = shallowRef<readonly StoredMessage[]>([])
  const outgoing = shallowRef<readonly Outgoing[]>([])
  const resending = shallowRef<ReadonlySet<Id>>(new Set())
  let lastKey = 0

  const rows = computed<readonly Row[]>(() => {
    const known = received.value.map(message =>
      resending.value.has(message.id) ? { key: message.id, message, state: 'sending' as const } : toRow(message),
    )
    const own = outgoing.value.map((message): Row => ({ key: message.key, message, state: message.hasFailed ? 'failed' : 'sending' }))
    return own.length ? [...known, ...own].sort((one, other) => compareMessages(one.message, other.message)) : known
  })

  /** Returns the time for a new message. It is later than that of all others, even if this device's clock is behind. */
  const nextSendTime = (now: EpochMs) => Math.max(now, (rows.value.at(-1)?.message.sendTime ?? 0) + 1)

  function mergeReceived(messages: readonly StoredMessage[]) {
    const news = new Map<Id, StoredMessage>()
    for (const message of messages) {
      const update = news.get(message.id)
      news.set(message.id, update ? merge(update, message) : message)
    }
    const known = received.value.map(message => {
      const update = news.get(message.id)
      if (!update) return message
      news.delete(message.id)
      return merge(message, update)
    })
    received.value = [...known, ...news.values()].sort(compareMessages)
  }

  const has = (id: Id) => received.value.some(message => message.id === id)

  /** Adds received messages, or updates those with the same id. A received message replaces the outgoing one with the same content. */
  function addReceived(messages: readonly ChatMessage[]) {
    for (const message of outgoing.value.length ? messages : []) {
      const arrived = !has(message.id) && outgoing.value.find(each => isSame(each, message))
      if (arrived) removeOutgoing(arrived.key)
    }
    if (messages.length) mergeReceived(messages)
  }

  const isOutgoing = (key: string) => outgoing.value.some(each => each.key === key)
  const removeOutgoing = (key: string) => (outgoing.value = outgoing.value.filter(each => each.key !== key))
  const changeOutgoing = (key: string, fields: Partial<Outgoing>) =>
    (outgoing.value = outgoing.value.map(each => (each.key === key ? { ...each, ...fields } : each)))

  return {
    received,
    outgoing,
    rows,
    addReceived,
    has,
    nextSendTime,
    replace(messages: readonly ChatMessage[]) {
      received.value = []
      addReceived(messages)
    },

    addOutgoing(message: Omit<Outgoing, 'key' | 'hasFailed'>) {
      const key = `new-${++lastKey}`
      outgoing.value = [...outgoing.value, { ...message, sendTime: nextSendTime(message.sendTime), key, hasFailed: false }]
      return key
    },
    isOutgoing,
    changeOutgoing,
    markFailed: (key: string) => changeOutgoing(key, { hasFailed: true }),
    findOutgoing: (key: Row['key']) => outgoing.value.find(each => each.key === key),
    removeOutgoing,
    markAccepted(key: string, { id, isSend }: Pick<ChatMessage, 'id' | 'isSend'>) {
      const sent = outgoing.value.find(each => each.key === key)
      removeOutgoing(key)
      // Also looks among the received messages, because the event about the message can arrive before the response.
      const message = sent ?? received.value.find(each => each.id === id)
      if (message) mergeReceived([{ ...withoutKey(message), id, isSend }])
    },

    /** Sets whether a message is being sent again. During that time, the message is shown like an outgoing one. */
    setResending(id: Id, isResending: boolean) {
      const ids = new Set(resending.value)
      if (isResending) ids.add(id)
      else ids.delete(id)
      resending.value = ids
    },
  }
}

export type MessageStore = ReturnType<typeof createMessageStore>
