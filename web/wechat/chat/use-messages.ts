import { ref } from 'vue'
import { getWechatChatList } from '../calls/wechat'
import { failureText } from '@/core/format/failure-text'
import type { ChatMessage, ChatQuery } from '@/core/records/wechat'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import type { ChatState } from './chat-state'

const pageSize = 10
/** Number of missed pages after which the known messages are dropped, so that the chat starts again with the newest ones. */
const maxMissedPages = 20

/** Loads the messages of a chat: `load` those that have arrived since the last time, and `loadOlder` the next older ones. */
export function useMessages(query: () => ChatQuery, { messages, hasOlder }: ChatState) {
  const state = ref<'idle' | 'loading' | 'failed'>('idle')
  const failure = ref('')

  async function loadPage(pageNum: number) {
    const reply = await getWechatChatList({ ...query(), pageNum, pageSize, orderSort: 'desc' })
    const page = contentOf(reply) ?? []
    return { page, isLast: pageNum * pageSize >= (reply.count ?? 0) }
  }

  /** Ids of the messages that were known before loading started. Pages are loaded until one of these messages appears. */
  let knownIds: ReadonlySet<Id> | undefined
  let running: Promise<void> | undefined

  /**
   * Loads the messages that are newer than the known ones, or the latest page if none are known. If too many were missed, the known ones
   * are replaced by the latest pages.
   */
  async function loadNewest() {
    knownIds ??= new Set(messages.received.value.map(({ id }) => id))
    const found: ChatMessage[] = []
    for (let pageNum = 1; ; pageNum++) {
      const { page, isLast } = await loadPage(pageNum)
      found.push(...page)
      const isFirst = !knownIds.size
      // Compares only the oldest message of the page. A newer one can already be known from an event, even if messages before it
      // were missed.
      const last = page.at(-1)
      if (isLast || isFirst || (!!last && knownIds.has(last.id))) {
        if (isLast || isFirst) hasOlder.value = !isLast
        messages.addReceived(found)
        break
      }
      if (pageNum === maxMissedPages) {
        hasOlder.value = true
        messages.replace(found)
        break
      }
    }
    knownIds = undefined
    // Allows loading older messages again after a failure, because the connection works now.
    if (state.value === 'failed') state.value = 'idle'
  }

  const loadNew = () => (running ??= loadNewest().finally(() => (running = undefined)))

  async function trackLoading(work: () => Promise<unknown>) {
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

  /**
   * Loads the next older messages. The page number is calculated from the number of known messages, because new messages shift the pages.
   */
  const loadOlder = () =>
    trackLoading(async () => {
      const held = messages.received.value.length
      for (let pageNum = Math.floor(held / pageSize) + 1; hasOlder.value && messages.received.value.length === held; pageNum++) {
        const { page, isLast } = await loadPage(pageNum)
        hasOlder.value = !isLast && page.length > 0
        messages.addReceived(page)
      }
    })

  return {
    state,
    failure,
    /** Loads missed messages. Waits for a running request first, because that request may not return the latest messages. */
    loadMissed: async () => {
      await running?.catch(() => undefined)
      await loadNew()
    },
    /** Loads new messages. Sets `failure` after an error, unless older messages are being loaded at the same time. */
    load: () => (state.value === 'loading' ? loadNew().catch(() => undefined) : trackLoading(loadNew)),
    loadOlder,
  }
}
