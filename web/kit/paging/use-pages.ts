import { getCurrentScope, onScopeDispose, reactive, ref } from 'vue'
import { failureText } from '@/core/format/failure-text'
import { isCancelled } from '@/core/request/failure'
import { message } from '@/core/services'

/** The state of a list. While "refreshing", its rows are still correct; while "reloading", they belong to the previous query. */
export type ListState =
  | 'idle'
  | 'loading'
  | 'refreshing'
  | 'reloading'
  | 'loading-more'
  | 'more'
  | 'end'
  | 'empty'
  | 'failed'
  | 'failed-more'

export const busyStates: ListState[] = ['loading', 'refreshing', 'reloading', 'loading-more']

/** Loads the pages of a list. A page counts when it has arrived, so that a failed page is loaded again instead of skipped. */
export function usePages(pageSize = 20) {
  const pageOptions = reactive({ pageSize, pageNum: 1, current: 1, total: 0, count: 0 })
  const state = ref<ListState>('idle')
  const failure = ref('')
  /** The number of loaded rows, and the state before the current request. */
  let rowCount = 0
  let previous = { pageNum: 1, state: state.value }
  let latest = 0
  // Responses that arrive after the page was closed are ignored.
  if (getCurrentScope()) onScopeDispose(() => latest++)

  /**
   * Loads a page. `load` calls `arrive` when it is there, and `isWanted` tells it whether a newer request has replaced it.
   * "again" loads the first page again and keeps the rows if that fails.
   */
  async function loadPage(way: 'first' | 'again' | 'next', load: (isWanted: () => boolean) => unknown) {
    const request = ++latest
    const isWanted = () => request === latest
    if (!busyStates.includes(state.value)) previous = { pageNum: pageOptions.pageNum, state: state.value }
    const keepsRows = way === 'again' && state.value !== 'reloading'
    pageOptions.pageNum = way === 'next' ? pageOptions.pageNum + 1 : 1
    const busy = way === 'next' ? 'loading-more' : !rowCount ? 'loading' : keepsRows ? 'refreshing' : 'reloading'
    state.value = busy
    failure.value = ''
    let reason: unknown
    try {
      await load(isWanted)
    } catch (thrown) {
      if (thrown instanceof Error) console.error(thrown)
      reason = thrown
    }
    if (isWanted() && state.value === busy) fail(reason)
  }

  function fail(reason: unknown) {
    const text = failureText(reason, '加载失败')
    if (state.value === 'refreshing') {
      // Without a reason, `load` has shown the error itself.
      if (reason && !isCancelled(reason)) message.error(text)
      pageOptions.pageNum = previous.pageNum
      state.value = previous.state
      return
    }
    failure.value = text
    if (state.value === 'loading-more') {
      pageOptions.pageNum = previous.pageNum
      state.value = 'failed-more'
    } else {
      rowCount = 0
      state.value = 'failed'
    }
  }

  /** The requested page has arrived with `count` rows. */
  function arrive(count: number, hasMore: (rowCount: number) => boolean) {
    rowCount = pageOptions.pageNum === 1 ? count : rowCount + count
    state.value = !rowCount ? 'empty' : hasMore(rowCount) ? 'more' : 'end'
  }

  /** All rows were loaded again; there are `count` now. */
  function updateCount(count: number, hasMore: (rowCount: number) => boolean) {
    rowCount = count
    if (busyStates.includes(state.value)) return
    pageOptions.pageNum = Math.ceil(count / pageSize)
    state.value = !rowCount ? 'empty' : hasMore(rowCount) ? 'more' : 'end'
  }

  return { pageOptions, state, failure, loadPage, arrive, updateCount }
}
