import { ref } from 'vue'
import { getWechatChatList } from '@/core/calls/wechat'
import { failureText } from '@/core/format/failure-text'
import type { ChatMessage, ChatQuery } from '@/core/records/wechat'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import type { Talk } from './talk'

const pageSize = 10
/** After more missed pages than this, the chat starts again with the newest ones. */
const mostMissed = 20

/** Loads the messages of a chat: new ones since the last time, and older ones as the user scrolls back. */
export function useMessages(query: () => ChatQuery, { messages, hasOlder }: Talk) {
  const state = ref<'idle' | 'loading' | 'failed'>('idle')
  const failure = ref('')

  async function ask(pageNum: number) {
    const reply = await getWechatChatList({ ...query(), pageNum, pageSize, orderSort: 'desc' })
    const page = contentOf(reply) ?? []
    return { page, isLast: pageNum * pageSize >= (reply.count ?? 0) }
  }

  /** Ids of the messages loaded before a connection problem. Newer pages are loaded until they reach one of these. */
  let before: ReadonlySet<Id> | undefined
  let running: Promise<void> | undefined

  /** Whether the pages so far go back to the unsent messages, so that those which have arrived after all are recognised. */
  const reachesUnsent = (page: readonly ChatMessage[]) =>
    messages.outgoing.value.every(({ sendTime }) => (page.at(-1)?.sendTime ?? 0) <= sendTime)

  async function readNewest() {
    before ??= new Set(messages.kept.value.map(({ id }) => id))
    const found: ChatMessage[] = []
    for (let pageNum = 1; ; pageNum++) {
      const { page, isLast } = await ask(pageNum)
      found.push(...page)
      const isFirst = !before.size
      // Only the oldest message of the page counts: newer ones may be known although others between them were missed.
      const last = page.at(-1)
      if (isLast || (isFirst ? reachesUnsent(page) : !!last && before.has(last.id))) {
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
    // The connection is back, so older messages can be loaded again.
    if (state.value === 'failed') state.value = 'idle'
  }

  /** Loads messages that have arrived since the last time. Rejects if that fails. */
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

  /** Counts the next page from the number of known messages, since new ones have shifted the pages. */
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
    /** Like `catchUp`, but not content with a request that is already running, which may miss the latest messages. */
    lookAgain: async () => {
      await running?.catch(() => undefined)
      await catchUp()
    },
    load: () => (state.value === 'loading' ? catchUp().catch(() => undefined) : attempt(catchUp)),
    loadOlder,
  }
}
