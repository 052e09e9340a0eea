import { ref, shallowRef, type Ref } from 'vue'
import { hers } from '@/core/hers'
import { createMessageStore, type MessageStore } from '../messages/message-store'

/** What stays of a chat when its page closes: its messages, those still on their way, and what was being typed. */
export interface Talk {
  messages: MessageStore
  text: Ref<string>
  /** Whether the server has older messages than those here. */
  hasOlder: Ref<boolean>
}

const mostKept = 30

const talks = hers(() => shallowRef(new Map<string, Talk>()))

const isIdle = ({ messages, text }: Talk) => !text.value && messages.rows.value.every(({ state }) => !state)

/** The chat of that name as she has left it, or a new one. */
export function openTalk(name: string): Talk {
  const all = talks.value
  const talk = all.get(name) ?? { messages: createMessageStore(), text: ref(''), hasOlder: ref(true) }
  all.delete(name)
  for (const [other, each] of all) if (all.size >= mostKept && isIdle(each)) all.delete(other)
  all.set(name, talk)
  return talk
}
