import { effectScope, ref, shallowRef, watch, type Ref } from 'vue'
import { perUser } from '@/core/per-user'
import { db } from '@/core/services'
import { createMessageStore, type MessageStore, type Outgoing } from '../messages/message-store'

/** The state of a chat that remains when its page closes: messages, unsent ones, and typed text. */
export interface Talk {
  messages: MessageStore
  text: Ref<string>
  /** Whether the server has older messages. */
  hasOlder: Ref<boolean>
}

/** Unsent input. It is stored on the device, which may close the app in the background. */
interface Unsent {
  text: string
  /** Without the data of pictures, which would need too much space. */
  messages: Omit<Outgoing, 'key' | 'hasFailed' | 'local'>[]
}

const mostKept = 30

const talks = perUser(() => shallowRef(new Map<string, Talk>()))

const isIdle = ({ messages, text }: Talk) => !text.value && messages.rows.value.every(({ state }) => !state)

function begin(name: string): Talk {
  const key = `CHAT_UNSENT_${name}`
  const unsent = db.getItem<Unsent>(key)
  const messages = createMessageStore()
  for (const message of unsent?.messages ?? []) messages.fail(messages.begin(message))
  const talk = { messages, text: ref(unsent?.text ?? ''), hasOlder: ref(true) }

  function keep() {
    // Nothing is stored after the user has signed out.
    if (talks.value.get(name) !== talk) return
    const unsent: Unsent = {
      text: talk.text.value,
      messages: messages.outgoing.value.map(({ key: _, hasFailed: __, local: ___, ...message }) => message),
    }
    if (unsent.text || unsent.messages.length) db.setItem(key, unsent)
    else db.removeItem(key)
  }
  // Messages are still sent after the page has closed.
  effectScope(true).run(() => watch([talk.text, messages.outgoing], keep, { flush: 'sync' }))
  return talk
}

/** The chat with this name as the user has left it, or a new one. */
export function openTalk(name: string): Talk {
  const all = talks.value
  const talk = all.get(name) ?? begin(name)
  all.delete(name)
  for (const [other, each] of all) if (all.size >= mostKept && isIdle(each)) all.delete(other)
  all.set(name, talk)
  return talk
}
