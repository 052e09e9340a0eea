import { computed, ref, type Ref } from 'vue'
import { onChange, type Subject } from '@/core/changes'
import { contentOf } from '@/core/request/content-of'
import type { Paging, Reply } from '@/core/wire'
import { busyStates, usePages } from './use-pages'
import { useLatest } from './use-latest'

interface Options {
  pageSize?: number
  /** Set if the caller loads the first page itself, for example because it has to load the shop before. */
  waits?: boolean
  /** The subject that the rows show. After a change of this subject, they are loaded again. */
  of?: Subject | Subject[]
}

/**
 * The rows of a list, loaded page by page. Late responses to an older request are ignored, a failed page is requested again,
 * and the loading state always ends.
 *
 *     const { rows, state, failure, loadMore, refresh, reload } = useRows(page => searchCustomers({ shopId, ...page }))
 *     <refresh-list :state="state" :failure="failure" @down="refresh" @up="loadMore">
 */
export function useRows<Row>(
  request: (page: Paging) => Promise<Reply<Row[] | null | undefined>>,
  { pageSize = 20, waits = false, of }: Options = {},
) {
  const rows = ref([]) as Ref<Row[]>
  const { pageOptions, state, failure, loadPage, arrive, updateCount } = usePages(pageSize)
  const hasMore = (received: Row[], requested: number, total?: number) => (loaded: number) =>
    received.length > 0 && (total === undefined ? received.length >= requested : loaded < total)

  /** Whether a record has changed while rows were being loaded. All rows are loaded again afterwards. */
  let isOutdated = false

  async function requestRows(isLatest: () => boolean) {
    const { pageNum, total } = pageOptions
    const reply = await request({ pageNum, pageSize })
    if (!isLatest()) return
    const received = contentOf(reply) ?? []
    rows.value = pageNum === 1 ? received : [...rows.value, ...received]
    pageOptions.total = reply.count ?? pageOptions.total
    arrive(received.length, hasMore(received, pageSize, reply.count))
    // Loads all rows again if some were added or removed in the meantime, because a row would be missing or appear twice.
    if (isOutdated || (pageNum > 1 && total && pageOptions.total !== total)) void renew()
  }

  async function loadFirst(way: 'first' | 'again') {
    await loadPage(way, requestRows)
    if (state.value === 'failed') rows.value = []
  }
  /** Loads the first page of another search or filter. If that fails, the old rows are removed. */
  const reload = () => loadFirst('first')
  /** Loads the first page of the same list again. If that fails, the rows stay and the failure is shown. */
  const refresh = () => loadFirst('again')

  const loadedRows = useLatest(async (size: number) => {
    const reply = await request({ pageNum: 1, pageSize: size })
    return { received: contentOf(reply) ?? [], count: reply.count }
  })
  /** Loads all rows again after a change, in one request, so that the list keeps its position. */
  async function renew(): Promise<void> {
    isOutdated = false
    const before = rows.value
    // Requests whole pages, because the next page continues where they end.
    const size = Math.max(1, Math.ceil(before.length / pageSize)) * pageSize
    const answer = await loadedRows.load(size)
    if (answer && rows.value !== before) return renew()
    if (answer) {
      const { received, count } = answer
      rows.value = received
      pageOptions.total = count ?? pageOptions.total
      updateCount(received.length, hasMore(received, size, count))
    }
    if (isOutdated && !isLoading()) return renew()
  }

  const isLoading = () => busyStates.includes(state.value) || loadedRows.loading.value
  // A running request ends first. If each change replaced it, frequent changes would keep its response from ever being shown.
  if (of) onChange(of, () => (isLoading() ? (isOutdated = true) : renew()))

  async function loadMore() {
    if (state.value === 'more' || state.value === 'failed-more') await loadPage('next', requestRows)
  }

  /** The number of all rows; `undefined` until the current list has been loaded. */
  const total = computed(() => (['idle', 'loading', 'reloading', 'failed'].includes(state.value) ? undefined : pageOptions.total))

  if (waits) state.value = 'loading'
  else void reload()
  return { rows, total, state, failure, loadMore, refresh, reload, renew }
}
