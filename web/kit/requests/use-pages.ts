import { getCurrentScope, onScopeDispose, reactive, ref } from 'vue'
import { failureText } from '@/core/format/failure-text'
import { isCancelled } from '@/core/request/failure'
import { message } from '@/core/services'

/** The state of a list. While "refreshing", its rows are still correct; while "reloading", they belong to the previous query. */
export type ListState =
  'idle' | 'loading' | 'refreshing' | 'reloading' | 'loading-more' | 'more' | 'end' | 'empty' | 'failed' | 'failed-more'

export const busyStates: ListState[] = ['loading', 'refreshing', 'reloading', 'loading-more']

export const defaultPageSize = 20

/** Counts the pages of a list and tracks its state. A page that failed is requested again, not skipped. */
export function usePages(pageSize = defaultPageSize) {
  const pageOptions = reactive({ pageNum: 1, total: 0 })
  const state = ref<ListState>('idle')
  const failure = ref('')
  let rowCount = 0
  /** Page and state before the current request, to be restored if it fails. */
  let previous = { pageNum: 1, state: state.value }
  let latest = 0
  // Responses that arrive after the page was closed are ignored.
  if (getCurrentScope()) onScopeDispose(() => latest++)

  /**
   * Loads the first or the next page. `load` has to request the page and call `arrive`, or ignore the response if `isLatest` returns
   * `false`, because a newer request has started. Never rejects: if `load` rejects, `failure` says why. "again" loads the first page of
   * the same query again. If this fails, rows of this query stay in the list, and the reason is only shown as a message. Without
   * such rows, `failure` is set.
   */
  async function loadPage(which: 'first' | 'again' | 'next', load: (isLatest: () => boolean) => unknown) {
    const request = ++latest
    const isLatest = () => request === latest
    if (!busyStates.includes(state.value)) previous = { pageNum: pageOptions.pageNum, state: state.value }
    const keepsRows = which === 'again' && state.value !== 'reloading'
    pageOptions.pageNum = which === 'next' ? pageOptions.pageNum + 1 : 1
    const busy = which === 'next' ? 'loading-more' : !rowCount ? 'loading' : keepsRows ? 'refreshing' : 'reloading'
    state.value = busy
    failure.value = ''
    let reason: unknown
    try {
      await load(isLatest)
    } catch (thrown) {
      if (thrown instanceof Error) console.error(thrown)
      reason = thrown
    }
    if (isLatest() && state.value === busy) endWithFailure(reason)
  }

  /**
   * Ends the current request after an error. If the list was being refreshed, the rows stay, and the error is only shown as a message.
   * There is no message if the request was cancelled, or if `reason` is missing because `load` has already shown the error. If the list
   * wasn't being refreshed, `failure` is set to the error's text, and the rows only stay if the next page was being loaded.
   */
  function endWithFailure(reason: unknown) {
    const text = failureText(reason, '加载失败')
    if (state.value === 'refreshing') {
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

  /** Ends the current request. `count` is the new number of rows, `isMore` whether the server has more. */
  function arrive(count: number, isMore: boolean) {
    rowCount = count
    state.value = !rowCount ? 'empty' : isMore ? 'more' : 'end'
  }

  /**
   * Updates the state after rows have been loaded again. The next page to be loaded is then the first one that isn't complete. While
   * another page is loading, only stores the number of rows.
   */
  function updateCount(count: number, isMore: boolean) {
    if (busyStates.includes(state.value)) return void (rowCount = count)
    pageOptions.pageNum = Math.floor(count / pageSize)
    arrive(count, isMore)
  }

  return { pageOptions, state, failure, loadPage, arrive, updateCount }
}
