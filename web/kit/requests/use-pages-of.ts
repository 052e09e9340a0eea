import { ref, watch } from 'vue'
import type { ShownShops, Subject } from '@/core/changes'
import { contentOf } from '@/core/request/content-of'
import type { Paging, Reply } from '@/core/wire'
import { useLatest } from './use-latest'

/**
 * Loads a list page by page, for a pagination bar (`paged-cards`). When the query or the page changes, the old rows are removed at once. A
 * new query starts with the first page. If `query` returns `undefined`, nothing is loaded. After a change of one of the subjects in `of`,
 * the current page is loaded again, unless the change concerns other shops than those of the query.
 */
export function usePagesOf<Query extends { shopId?: ShownShops; shopIds?: ShownShops }, Content>(
  query: () => Query | undefined,
  request: (asked: Query & Paging) => Promise<Reply<Content>>,
  pageSize: number,
  of: Subject[] = [],
) {
  const current = ref(1)
  const total = ref(0)
  const { answer, failure, loading, load, clear } = useLatest(
    async (asked: Query, pageNum: number) => {
      const reply = await request({ ...asked, pageNum, pageSize })
      return { content: contentOf(reply), total: reply.count ?? 0 }
    },
    { of, shops: ({ shopId, shopIds }) => shopId ?? shopIds },
  )
  watch(answer, now => {
    if (!now) return
    total.value = now.total
    const last = Math.max(1, Math.ceil(now.total / pageSize))
    if (current.value > last) void turnTo(last)
  })

  /**
   * Loads a page of the list and makes it the current one, even if loading fails. The first page is 1. Without a query, removes the rows.
   */
  async function turnTo(page: number) {
    const asked = query()
    current.value = page
    if (asked) await load(asked, page)
    else clear()
  }
  watch(
    () => JSON.stringify(query()),
    () => {
      total.value = 0
      void turnTo(1)
    },
    { immediate: true },
  )

  return { answer, failure, loading, current, total, pageSize, turnTo, refresh: () => turnTo(current.value) }
}
