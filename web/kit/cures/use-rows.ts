import { computed, ref, type Ref } from 'vue'
import { contentOf } from '@/core/request/content-of'
import type { Reply } from '@/core/wire'
import { usePages } from '../paging/use-pages'
import { useLatest } from './use-latest'

export interface PageAsked {
  pageNum: number
  pageSize: number
}

interface Options {
  pageSize?: number
  /** The page starts the first load itself, because it doesn't know yet what to ask. */
  waits?: boolean
}

/**
 * The rows of a list, a page at a time. Late answers to an older question are dropped, a page that failed is asked for
 * again, and every load ends.
 *
 *     const { rows, state, failure, loadMore, refresh, reload } = useRows(page => searchCustomers({ shopId, ...page }))
 *     <refresh-list :state="state" :failure="failure" @down="refresh" @up="loadMore">
 */
export function useRows<Row>(
  ask: (page: PageAsked) => Promise<Reply<Row[] | null | undefined>>,
  { pageSize = 20, waits = false }: Options = {},
) {
  const rows = ref([]) as Ref<Row[]>
  const { pageOptions, state, failure, turn, arrive } = usePages(pageSize)

  async function load(isWanted: () => boolean) {
    const { pageNum } = pageOptions
    const reply = await ask({ pageNum, pageSize })
    if (!isWanted()) return
    const got = contentOf(reply) ?? []
    rows.value = pageNum === 1 ? got : [...rows.value, ...got]
    pageOptions.total = reply.count ?? pageOptions.total
    arrive(got.length, held => got.length > 0 && (reply.count === undefined ? got.length >= pageSize : held < reply.count))
  }

  async function loadFirst(way: 'first' | 'again') {
    await turn(way, load)
    if (state.value === 'failed') rows.value = []
  }
  /** Asks again because the question has changed: rows that don't answer it go when it fails. */
  const reload = () => loadFirst('first')
  /** Asks the same question again: rows stay when it fails. */
  const refresh = () => loadFirst('again')

  const whole = useLatest((size: number) => ask({ pageNum: 1, pageSize: size }).then(contentOf))
  /** Reads all rows again because something has changed in them: whoever has come far down stays there. */
  async function renew(): Promise<void> {
    const before = rows.value
    const now = await whole.load(Math.max(before.length, pageSize))
    if (!now) return
    if (rows.value !== before) return renew()
    if (now.length) rows.value = now
    else await refresh()
  }

  async function loadMore() {
    if (state.value === 'more' || state.value === 'failed-more') await turn('next', load)
  }

  if (!waits) void reload()
  return { rows, total: computed(() => pageOptions.total), state, failure, loadMore, refresh, reload, renew }
}
