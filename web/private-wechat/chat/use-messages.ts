import { ref } from 'vue'
import { getWechatChatList } from '@/core/calls/wechat'
import { failureText } from '@/core/format/failure-text'
import type { ChatMessage, ChatQuery } from '@/core/records/wechat'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import type { Talk } from './talk'

const pageSize = 10
/** Whoever has missed more than so many pages begins anew with these. */
const mostMissed = 20

/** Brings a chat's messages: what is new since she last looked, and what is older as she reads back. */
export function useMessages(query: () => ChatQuery, { messages, hasOlder }: Talk) {
  const state = ref<'idle' | 'loading' | 'failed'>('idle')
  const failure = ref('')

  async function ask(pageNum: number) {
    const reply = await getWechatChatList({ ...query(), pageNum, pageSize, orderSort: 'desc' })
    const page = contentOf(reply) ?? []
    return { page, isLast: pageNum * pageSize >= (reply.count ?? 0) }
  }

  /** What was there before something may have been missed: the newest pages must join on to it. */
  let before: ReadonlySet<Id> | undefined
  let running: Promise<void> | undefined

  /** Whether one sees by the messages so far which of those that got stuck have arrived after all. */
  const reachesUnsent = (page: readonly ChatMessage[]) =>
    messages.outgoing.value.every(({ sendTime }) => (page.at(-1)?.sendTime ?? 0) <= sendTime)

  async function readNewest() {
    before ??= new Set(messages.kept.value.map(({ id }) => id))
    const found: ChatMessage[] = []
    for (let pageNum = 1; ; pageNum++) {
      const { page, isLast } = await ask(pageNum)
      found.push(...page)
      const isFirst = !before.size
      if (isLast || (isFirst ? reachesUnsent(page) : page.some(({ id }) => before!.has(id)))) {
        if (isLast || isFirst) hasOlder.value = !isLast
        messages.take(found)
        break
      }
      if (pageNum === mostMissed) {
        hasOlder.value = true
        messages.replace(found)
        break
      }
    }
    before = undefined
    // The line is back: what had failed is no longer so, and older ones can be asked for again.
    if (state.value === 'failed') state.value = 'idle'
  }

  /** Reads what has come while nobody listened. Fails as the request does. */
  const catchUp = () => (running ??= readNewest().finally(() => (running = undefined)))

  async function attempt(work: () => Promise<unknown>) {
    if (state.value === 'loading') return
    state.value = 'loading'
    try {
      await work()
      state.value = 'idle'
    } catch (reason) {
      failure.value = failureText(reason, '加载失败')
      state.value = 'failed'
    }
  }

  /** New messages have moved the pages on: the next one is counted from how many there are. */
  const loadOlder = () => attempt(async () => {
    const held = messages.kept.value.length
    for (let pageNum = Math.floor(held / pageSize) + 1; hasOlder.value && messages.kept.value.length === held; pageNum++) {
      const { page, isLast } = await ask(pageNum)
      hasOlder.value = !isLast && page.length > 0
      messages.take(page)
    }
  })

  return {
    state,
    failure,
    catchUp,
    /** A question that is out may be older than what one wants to know. */
    lookAgain: async () => {
      await running?.catch(() => undefined)
      await catchUp()
    },
    load: () => attempt(catchUp),
    loadOlder,
  }
}
