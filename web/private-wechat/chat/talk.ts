import { effectScope, ref, shallowRef, watch, type Ref } from 'vue'
import { perUser } from '@/core/per-user'
import { db } from '@/core/services'
import { createMessageStore, type MessageStore, type Outgoing } from '../messages/message-store'

/** What stays of a chat when its page closes: its messages, those still on their way, and what was being typed. */
export interface Talk {
  messages: MessageStore
  text: Ref<string>
  /** Whether the server has older messages than those here. */
  hasOlder: Ref<boolean>
}

/** What the server hasn't got. It lies on the phone as well, which may end an app that isn't looked at. */
interface Unsent {
  text: string
  /** Pictures without what they show, which would fill the phone. */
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
  // Messages are still on their way when the page has closed.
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
