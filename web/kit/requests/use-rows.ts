import { computed, ref, toRaw, type Ref } from 'vue'
import { onChange, type ShownShops, type Subject } from '@/core/changes'
import { contentOf } from '@/core/request/content-of'
import type { Paging, Reply } from '@/core/wire'
import { busyStates, defaultPageSize, usePages } from './use-pages'
import { useLatest } from './use-latest'

interface Options {
  pageSize?: number
  /** Set if the caller loads the first page itself, for example because it has to load the shop before. */
  waits?: boolean
  /** The subject that the rows show. After a change of this subject, they are loaded again. */
  of?: Subject | Subject[]
  /** Returns the shops whose records are shown. Changes in other shops are ignored. */
  shops?: () => ShownShops
}

/**
 * The rows of a list, loaded page by page; the first page at once, unless `waits` is set. Late responses to an older request are ignored, a
 * failed page is requested again, and the loading state always ends.
 *
 *     const { rows, state, failure, load, loadMore, refresh, keepFresh } = useRows(page => searchCustomers({ shopId, ...page }))
 *     <refresh-list :state="state" :failure="failure" @down="refresh" @up="loadMore">
 *       <long-list v-slot="{ row }" :rows="rows" @rendered="keepFresh">
 *
 * After a change, the rows that `keepFresh` has been called with are loaded again, and the others when they are scrolled to. Without
 * `keepFresh`, all rows are loaded again.
 */
export function useRows<Row>(
  request: (page: Paging) => Promise<Reply<Row[] | null | undefined>>,
  { pageSize = defaultPageSize, waits = false, of, shops }: Options = {},
) {
  const rows = ref([]) as Ref<Row[]>
  const { pageOptions, state, failure, loadPage, arrive, updateCount } = usePages(pageSize)

  /** Whether a record has changed while rows were being loaded. */
  let isOutdated = false
  /** Rows that were loaded before the last change. */
  let outdated = new Set<Row>()
  /** The visible rows of a `long-list`, and those around them. */
  let rendered: Row[] | undefined

  /**
   * Loads the current page, and replaces the rows from this page on. Ignores the response if a newer request has started. If records have
   * changed during this request, or rows were added or removed since the previous one, loads the rendered rows again afterwards.
   */
  async function requestRows(isLatest: () => boolean) {
    const { pageNum, total } = pageOptions
    const reply = await request({ pageNum, pageSize })
    if (!isLatest()) return
    const received = contentOf(reply) ?? []
    const before = rows.value.slice(0, (pageNum - 1) * pageSize)
    rows.value = [...before, ...received]
    pageOptions.total = reply.count ?? pageOptions.total
    const isMore = reply.count === undefined ? received.length >= pageSize : rows.value.length < reply.count
    arrive(rows.value.length, received.length > 0 && isMore)
    // If rows were added or removed since the previous page was loaded, a row is missing or appears twice.
    if (isOutdated || (pageNum > 1 && total && pageOptions.total !== total)) void refreshRendered()
  }

  async function loadFirst(way: 'first' | 'again') {
    await loadPage(way, requestRows)
    if (state.value === 'failed') rows.value = []
  }
  /** Loads the first page of another search or filter. If that fails, the old rows are removed. */
  const load = () => loadFirst('first')
  /** Loads the first page of the same list again. If that fails, the rows stay and the failure is shown. */
  const refresh = () => loadFirst('again')

  /**
   * Whether each row has the same place in the list as on the server. Otherwise the server has sent incomplete records, which were left out,
   * or the list has grown.
   */
  const hasAllPlaces = () => (state.value === 'more' ? rows.value.length % pageSize === 0 : rows.value.length === pageOptions.total)

  /**
   * Returns the smallest page that contains the rendered rows, so that one request is enough for them. If it isn't known which rows are
   * rendered, the page contains all loaded rows.
   */
  function findRenderedPage(): Paging {
    const shown = (hasAllPlaces() && rendered) || rows.value
    const places = shown.map(row => rows.value.indexOf(row)).filter(place => place >= 0)
    const [first, last] = places.length ? [Math.min(...places), Math.max(...places)] : [0, 0]
    let size = Math.ceil((last - first + 1) / pageSize) * pageSize
    while (Math.floor(first / size) !== Math.floor(last / size)) size++
    return { pageNum: Math.floor(first / size) + 1, pageSize: size }
  }

  const renderedRows = useLatest(async (page: Paging) => {
    const reply = await request(page)
    return { received: contentOf(reply) ?? [], count: reply.count }
  })
  /**
   * Loads the rendered rows again, so that the list keeps its position. If that fails, the old rows stay, and no error is shown. Starts
   * again if the list has changed before the response arrives.
   */
  async function requestRendered(): Promise<void> {
    isOutdated = false
    const before = rows.value
    const page = findRenderedPage()
    const answer = await renderedRows.load(page)
    if (answer && rows.value !== before) return requestRendered()
    if (answer) replaceRows(page, answer.received, answer.count)
    if (isOutdated && !isLoading()) return requestRendered()
  }

  /**
   * Replaces the rows of a page by those that the server has sent. If this is the last page, removes the rows after it. `count` is the
   * number of all rows, if the server has sent it.
   */
  function replaceRows({ pageNum, pageSize: size }: Paging, received: Row[], count?: number) {
    const [first, end] = [(pageNum - 1) * size, pageNum * size]
    const isLast = count === undefined ? received.length < size : end >= count
    const isMore = !isLast && (state.value === 'more' || end >= rows.value.length)
    rows.value = [...rows.value.slice(0, first), ...received, ...(isLast ? [] : rows.value.slice(end))].slice(0, count)
    for (const row of received) outdated.delete(row)
    pageOptions.total = count ?? pageOptions.total
    updateCount(rows.value.length, count === undefined ? isMore : rows.value.length < count)
  }

  const isLoading = () => busyStates.includes(state.value) || renderedRows.loading.value

  /**
   * Loads the rendered rows again after a change. The old rows stay until then, also if that fails. Waits for a running request instead of
   * cancelling it, because frequent changes could otherwise keep any rows from being shown.
   */
  async function refreshRendered() {
    outdated = new Set(rows.value.map(row => toRaw(row)))
    if (isLoading()) isOutdated = true
    else await requestRendered()
  }
  if (of) onChange(of, refreshRendered, shops)

  /** Loads the rendered rows again if some of them are outdated. Call this function with the rendered rows whenever they change. */
  function keepFresh(now: Row[]) {
    rendered = now
    if (!isLoading() && now.some(row => outdated.has(toRaw(row)))) void requestRendered()
  }

  async function loadMore() {
    if (state.value === 'more' || state.value === 'failed-more') await loadPage('next', requestRows)
  }

  /** The number of all rows; `undefined` until the current list has been loaded. */
  const total = computed(() => (['idle', 'loading', 'reloading', 'failed'].includes(state.value) ? undefined : pageOptions.total))

  if (waits) state.value = 'loading'
  else void load()
  return { rows, total, state, failure, load, loadMore, refresh, refreshRendered, keepFresh }
}
