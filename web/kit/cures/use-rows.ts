import { computed, ref, type Ref } from 'vue'
import { onChange, type Subject } from '@/core/changes'
import { contentOf } from '@/core/request/content-of'
import type { Reply } from '@/core/wire'
import { busyStates, usePages } from '../paging/use-pages'
import { useLatest } from './use-latest'

export interface PageAsked {
  pageNum: number
  pageSize: number
}

interface Options {
  pageSize?: number
  /** The page starts the first load itself, because it doesn't know yet what to ask. */
  waits?: boolean
  /** What the rows show: after a change of it they are read again. */
  of?: Subject | Subject[]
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
  { pageSize = 20, waits = false, of }: Options = {},
) {
  const rows = ref([]) as Ref<Row[]>
  const { pageOptions, state, failure, turn, arrive, hold } = usePages(pageSize)
  const hasMore = (got: Row[], asked: number, total?: number) => (held: number) =>
    got.length > 0 && (total === undefined ? got.length >= asked : held < total)

  /** Something has changed while a page was on its way. */
  let isOutdated = false

  async function load(isWanted: () => boolean) {
    const { pageNum, total } = pageOptions
    const reply = await ask({ pageNum, pageSize })
    if (!isWanted()) return
    const got = contentOf(reply) ?? []
    rows.value = pageNum === 1 ? got : [...rows.value, ...got]
    pageOptions.total = reply.count ?? pageOptions.total
    arrive(got.length, hasMore(got, pageSize, reply.count))
    // A row that somebody has added or removed meanwhile moves all that follow: between two pages one is there twice, or not at all.
    if (isOutdated || (pageNum > 1 && total && pageOptions.total !== total)) void renew()
  }

  async function loadFirst(way: 'first' | 'again') {
    await turn(way, load)
    if (state.value === 'failed') rows.value = []
  }
  /** Asks again because the question has changed: rows that don't answer it go when it fails. */
  const reload = () => loadFirst('first')
  /** Asks the same question again: rows stay when it fails. */
  const refresh = () => loadFirst('again')

  const whole = useLatest(async (size: number) => {
    const reply = await ask({ pageNum: 1, pageSize: size })
    return { now: contentOf(reply) ?? [], count: reply.count }
  })
  /** Reads all rows again because something has changed in them: whoever has come far down stays there. */
  async function renew(): Promise<void> {
    isOutdated = false
    const before = rows.value
    // Whole pages, so that the next one follows on them.
    const size = Math.max(1, Math.ceil(before.length / pageSize)) * pageSize
    const answer = await whole.load(size)
    if (!answer) return
    if (rows.value !== before) return renew()
    const { now, count } = answer
    rows.value = now
    pageOptions.total = count ?? pageOptions.total
    hold(now.length, hasMore(now, size, count))
  }

  if (of) onChange(of, () => (busyStates.includes(state.value) ? (isOutdated = true) : renew()))

  async function loadMore() {
    if (state.value === 'more' || state.value === 'failed-more') await turn('next', load)
  }

  /** Undefined while nobody knows: none found is something else, and so is what an older question has found. */
  const total = computed(() => (['idle', 'loading', 'reloading', 'failed'].includes(state.value) ? undefined : pageOptions.total))

  // Whoever opens the page sees from the start that something is coming.
  if (waits) state.value = 'loading'
  else void reload()
  return { rows, total, state, failure, loadMore, refresh, reload, renew }
}
