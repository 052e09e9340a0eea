import { effectScope, ref, shallowRef, watch, type Ref } from 'vue'
import { perUser } from '@/core/per-user'
import { list, shape, text, type RecordOf } from '@/core/request/shape'
import { db } from '@/core/services'
import type { EpochMs } from '@/core/wire'
import { createMessageStore, type MessageStore, type Outgoing } from '../messages/message-store'

/** The part of a chat that is kept after its page has closed: the messages, including unsent ones, and the text in the input. */
export interface ChatState {
  messages: MessageStore
  text: Ref<string>
  hasOlder: Ref<boolean>
}

type Unsent = Omit<Outgoing, 'key' | 'hasFailed' | 'local'>
/** Reads a stored message. Earlier versions of the app have stored the request's id and the message's time in `unanswered`. */
function readUnsent(value: unknown): Unsent {
  const { unanswered, ...message } = value as Unsent & { unanswered?: { requestId: string; input: EpochMs } }
  return unanswered ? { ...message, requestId: unanswered.requestId, sendTime: unanswered.input } : message
}

/**
 * The part of a chat that is also stored on the phone, because phones can end apps in the background: the text in the input, and the
 * messages that haven't been sent.
 */
const unsentShape = shape({
  text,
  /** The unsent messages. If a message has a picture, only the picture is left out, because it would need too much space. */
  messages: list(readUnsent),
})

const maxChats = 30

const chats = perUser(() => shallowRef(new Map<string, ChatState>()))

const hasNothingUnsent = ({ messages, text }: ChatState) => !text.value && messages.rows.value.every(({ state }) => !state)

/**
 * Creates the state of a chat, with the unsent text and messages that are stored on the phone. Changes are only stored if the caller adds
 * the state to `chats`.
 */
function createChatState(name: string): ChatState {
  const key = `CHAT_UNSENT_${name}`
  const unsent = db.getItem(key, unsentShape)
  const messages = createMessageStore()
  for (const message of unsent?.messages ?? []) messages.markFailed(messages.addOutgoing(message))
  const chat = { messages, text: ref(unsent?.text ?? ''), hasOlder: ref(true) }

  function storeUnsent() {
    // Stores nothing if the user has signed out, which removes the chat from `chats`.
    if (chats.value.get(name) !== chat) return
    const unsent: RecordOf<typeof unsentShape> = {
      text: chat.text.value,
      messages: messages.outgoing.value.map(({ key: _, hasFailed: __, local: ___, ...message }) => message),
    }
    if (unsent.text || unsent.messages.length) db.setItem(key, unsent)
    else db.removeItem(key)
  }
  // Keeps storing after the page has closed, because messages may still be sent in the background.
  effectScope(true).run(() => watch([chat.text, messages.outgoing], storeUnsent, { flush: 'sync' }))
  return chat
}

/**
 * Returns the state in which the user has left a chat, or a new one. `name` consists of the ids of the service account and the contact.
 * Only the last 30 chats are kept, and those with unsent messages or text. After a restart of the app, only unsent messages and text are
 * left.
 */
export function openChatState(name: string): ChatState {
  const all = chats.value
  const chat = all.get(name) ?? createChatState(name)
  all.delete(name)
  for (const [other, each] of all) if (all.size >= maxChats && hasNothingUnsent(each)) all.delete(other)
  all.set(name, chat)
  return chat
}
