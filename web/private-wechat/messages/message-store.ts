import { computed, shallowRef } from 'vue'
import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs, Id } from '@/core/wire'

export interface Kept extends ChatMessage {
  /** A picture that was sent from this device, as a data address. */
  local?: string
}

/** A message that is being sent or has failed, and has no id yet. */
export interface Outgoing extends Omit<Kept, 'id'> {
  /** Identifies the message on this device. */
  key: string
  hasFailed: boolean
}

/** A message as a chat shows it. */
export interface Row {
  key: Id | string
  message: Omit<Kept, 'id'> & { id?: Id }
  /** Set while the message has no id, or is being resent. */
  state?: 'sending' | 'failed'
}

/** In milliseconds. The server may store another time than was sent, since the clocks differ. */
const sameMoment = 60_000

const inOrder = (one: Row['message'], other: Row['message']) =>
  one.sendTime - other.sendTime || (one.id ?? Infinity) - (other.id ?? Infinity) || 0

/** Merges a received version of a message. It may be outdated, so the message stays delivered or revoked. */
function merge(known: Kept, told: Kept): Kept {
  const merged = { ...known, ...told, sendTime: Math.max(known.sendTime, told.sendTime) }
  if (known.isSend === 'Y') merged.isSend = 'Y'
  if (known.isRevok === 'Y') merged.isRevok = 'Y'
  const names = Object.keys(merged) as (keyof Kept)[]
  // Returns the known object if nothing has changed, so that it isn't rendered again. Senders don't change.
  return names.every(name => merged[name] === known[name] || typeof merged[name] === 'object') ? known : merged
}

const isSame = (sent: Outgoing, { userId, msgType, content, sendTime }: ChatMessage) =>
  sent.userId === userId && sent.msgType === msgType && sent.content === content && Math.abs(sent.sendTime - sendTime) < sameMoment

const withoutKey = ({ key: _, hasFailed: __, ...message }: Partial<Outgoing> & Omit<Kept, 'id'>) => message

/** The rows by message, so that a new message doesn't render the others again. */
const drawnRows = new WeakMap<Kept, Row>()
function rowOf(message: Kept): Row {
  const known = drawnRows.get(message)
  if (known) return known
  const row = { key: message.id, message }
  drawnRows.set(message, row)
  return row
}

/**
 * The messages of a chat in the order in which they were written. Pages, live messages and responses may arrive late, twice
 * and in any order. Messages without an id are stored separately until the server has accepted them.
 */
export function createMessageStore() {
  const kept = shallowRef<readonly Kept[]>([])
  const outgoing = shallowRef<readonly Outgoing[]>([])
  /** Ids of the messages that are being resent. */
  const again = shallowRef<ReadonlySet<Id>>(new Set())
  let lastKey = 0

  const rows = computed<readonly Row[]>(() => {
    const known = kept.value.map(message =>
      again.value.has(message.id) ? { key: message.id, message, state: 'sending' as const } : rowOf(message))
    const own = outgoing.value.map((message): Row => ({ key: message.key, message, state: message.hasFailed ? 'failed' : 'sending' }))
    return own.length ? [...known, ...own].sort((one, other) => inOrder(one.message, other.message)) : known
  })

  /** Returns the time for a new message. It is after all others, even if a clock is behind. */
  const timeFor = (now: EpochMs) => Math.max(now, (rows.value.at(-1)?.message.sendTime ?? 0) + 1)

  function keep(messages: readonly Kept[]) {
    const news = new Map<Id, Kept>()
    for (const message of messages) {
      const told = news.get(message.id)
      news.set(message.id, told ? merge(told, message) : message)
    }
    const known = kept.value.map(message => {
      const told = news.get(message.id)
      if (!told) return message
      news.delete(message.id)
      return merge(message, told)
    })
    kept.value = [...known, ...news.values()].sort(inOrder)
  }

  const has = (id: Id) => kept.value.some(message => message.id === id)

  /** Adds received messages. Those that are still being sent from here are replaced by them. */
  function take(messages: readonly ChatMessage[]) {
    for (const message of outgoing.value.length ? messages : []) {
      const arrived = !has(message.id) && outgoing.value.find(each => isSame(each, message))
      if (arrived) drop(arrived.key)
    }
    if (messages.length) keep(messages)
  }

  const isWaiting = (key: string) => outgoing.value.some(each => each.key === key)
  const drop = (key: string) => (outgoing.value = outgoing.value.filter(each => each.key !== key))
  const change = (key: string, fields: Partial<Outgoing>) =>
    (outgoing.value = outgoing.value.map(each => (each.key === key ? { ...each, ...fields } : each)))

  return {
    kept,
    outgoing,
    rows,
    take,
    has,
    timeFor,
    /** Replaces all received messages. */
    replace(messages: readonly ChatMessage[]) {
      kept.value = []
      take(messages)
    },

    /** Adds a message to be sent, and returns its key. */
    begin(message: Omit<Kept, 'id'>) {
      const key = `new-${++lastKey}`
      outgoing.value = [...outgoing.value, { ...message, sendTime: timeFor(message.sendTime), key, hasFailed: false }]
      return key
    },
    isWaiting,
    change,
    fail: (key: string) => change(key, { hasFailed: true }),
    find: (key: Row['key']) => outgoing.value.find(each => each.key === key),
    drop,
    /** Called when the server has accepted a message. */
    settle(key: string, { id, isSend }: Pick<ChatMessage, 'id' | 'isSend'>) {
      const sent = outgoing.value.find(each => each.key === key)
      drop(key)
      // The event about the message may have arrived before the response.
      const message = sent ?? kept.value.find(each => each.id === id)
      if (message) keep([{ ...withoutKey(message), id, isSend }])
    },

    setAgain(id: Id, isOut: boolean) {
      const ids = new Set(again.value)
      if (isOut) ids.add(id)
      else ids.delete(id)
      again.value = ids
    },
  }
}

export type MessageStore = ReturnType<typeof createMessageStore>
