import { computed, shallowRef } from 'vue'
import type { ChatMessage } from '@/core/records/wechat'
import type { EpochMs, Id } from '@/core/wire'

export interface Kept extends ChatMessage {
  /** A picture that was sent from here needn't come back. */
  local?: string
}

/** A message on its way, or one that got stuck: the server hasn't given it an id yet. */
export interface Outgoing extends Omit<Kept, 'id'> {
  /** Names it on this phone alone. */
  key: string
  hasFailed: boolean
}

/** A message as a chat shows it. */
export interface Row {
  key: Id | string
  message: Omit<Kept, 'id'> & { id?: Id }
  /** Of one that has no id yet, or is sent once more. */
  state?: 'sending' | 'failed'
}

/** The clocks of phone and server differ: what the server keeps may bear another time than what was sent. */
const sameMoment = 60_000

const inOrder = (one: Row['message'], other: Row['message']) =>
  one.sendTime - other.sendTime || (one.id ?? Infinity) - (other.id ?? Infinity) || 0

/** A late answer tells how a message was: what has happened to it since stays. */
function merge(known: Kept, told: Kept): Kept {
  const merged = { ...known, ...told, sendTime: Math.max(known.sendTime, told.sendTime) }
  if (known.isSend === 'Y') merged.isSend = 'Y'
  if (known.isRevok === 'Y') merged.isRevok = 'Y'
  const names = Object.keys(merged) as (keyof Kept)[]
  // The same record again draws nothing again; who a sender is doesn't change.
  return names.every(name => merged[name] === known[name] || typeof merged[name] === 'object') ? known : merged
}

const isSame = (sent: Outgoing, { userId, msgType, content, sendTime }: ChatMessage) =>
  sent.userId === userId && sent.msgType === msgType && sent.content === content && Math.abs(sent.sendTime - sendTime) < sameMoment

const withoutKey = ({ key: _, hasFailed: __, ...message }: Partial<Outgoing> & Omit<Kept, 'id'>) => message

/** The row of a message stays the same while the message does, so that news of one draws no other again. */
const drawnRows = new WeakMap<Kept, Row>()
function rowOf(message: Kept): Row {
  const known = drawnRows.get(message)
  if (known) return known
  const row = { key: message.id, message }
  drawnRows.set(message, row)
  return row
}

/**
 * The messages of one chat, each once, in the order in which they were written. Pages, live messages and answers may come
 * late, twice and in any order. What hasn't got an id yet is kept apart until the server names it.
 */
export function createMessageStore() {
  const kept = shallowRef<readonly Kept[]>([])
  const outgoing = shallowRef<readonly Outgoing[]>([])
  /** Messages that are sent once more. */
  const again = shallowRef<ReadonlySet<Id>>(new Set())
  let lastKey = 0

  const rows = computed<readonly Row[]>(() => {
    const known = kept.value.map(message =>
      again.value.has(message.id) ? { key: message.id, message, state: 'sending' as const } : rowOf(message))
    const own = outgoing.value.map((message): Row => ({ key: message.key, message, state: message.hasFailed ? 'failed' : 'sending' }))
    return own.length ? [...known, ...own].sort((one, other) => inOrder(one.message, other.message)) : known
  })

  /** When a message that is written now stands in the chat: below all that is there, though a clock may be behind. */
  const timeFor = (now: EpochMs) => Math.max(now, (rows.value.at(-1)?.message.sendTime ?? 0) + 1)

  /** One message comes to thousands: only what is told of is looked up and merged. */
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

  /** Takes in messages that the server tells of. One that was on its way has arrived when it's among them. */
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
    /** The server's messages begin anew: so much was missed that what was known doesn't join on. */
    replace(messages: readonly ChatMessage[]) {
      kept.value = []
      take(messages)
    },

    /** A message sets out; answers with the key that it goes by until it has an id. */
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
    /** The server has it, under this id. */
    settle(key: string, { id, isSend }: Pick<ChatMessage, 'id' | 'isSend'>) {
      const sent = outgoing.value.find(each => each.key === key)
      drop(key)
      // Where the server has told of it before, only how it fared is new.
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
