import { getCurrentScope, onScopeDispose, reactive, ref } from 'vue'
import { failureText } from '@/core/format/failure-text'
import { isCancelled } from '@/core/request/failure'
import { message } from '@/core/services'

/**
 * What a list shows: nothing yet, its first page on the way, rows with more to come, all rows, no rows, or what failed.
 * While it is "refreshing" the rows still hold, while "reloading" they answer an older question.
 */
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

/**
 * Turns the pages of a list. A page counts when it has arrived: one that fails is asked for again, none is skipped,
 * and every load ends.
 */
export function usePages(pageSize = 20) {
  const pageOptions = reactive({ pageSize, pageNum: 1, current: 1, total: 0, count: 0 })
  const state = ref<ListState>('idle')
  const failure = ref('')
  /** Rows that have arrived, and how things stood when nothing was on its way. */
  let held = 0
  let settled = { pageNum: 1, state: state.value }
  let latest = 0
  // Nobody waits for an answer that comes after the page has closed.
  if (getCurrentScope()) onScopeDispose(() => latest++)

  /**
   * Asks for a page; `load` calls `arrive` when it is there. `load` learns whether its answer is still wanted.
   * "again" asks the first page anew: the rows stay when that fails.
   */
  async function turn(way: 'first' | 'again' | 'next', load: (isWanted: () => boolean) => unknown) {
    const mine = ++latest
    const isWanted = () => mine === latest
    if (!busyStates.includes(state.value)) settled = { pageNum: pageOptions.pageNum, state: state.value }
    const keepsRows = way === 'again' && state.value !== 'reloading'
    pageOptions.pageNum = way === 'next' ? pageOptions.pageNum + 1 : 1
    const busy = way === 'next' ? 'loading-more' : !held ? 'loading' : keepsRows ? 'refreshing' : 'reloading'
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
      // A load that threw nothing has shown the failure itself.
      if (reason && !isCancelled(reason)) message.error(text)
      pageOptions.pageNum = settled.pageNum
      state.value = settled.state
      return
    }
    failure.value = text
    if (state.value === 'loading-more') {
      pageOptions.pageNum = settled.pageNum
      state.value = 'failed-more'
    } else {
      held = 0
      state.value = 'failed'
    }
  }

  /** The page asked for is there, with so many rows. */
  function arrive(count: number, hasMore: (held: number) => boolean) {
    held = pageOptions.pageNum === 1 ? count : held + count
    state.value = !held ? 'empty' : hasMore(held) ? 'more' : 'end'
  }

  /** All rows have been read again, and are so many now. */
  function hold(count: number, hasMore: (held: number) => boolean) {
    held = count
    if (busyStates.includes(state.value)) return
    pageOptions.pageNum = Math.ceil(count / pageSize)
    state.value = !held ? 'empty' : hasMore(held) ? 'more' : 'end'
  }

  return { pageOptions, state, failure, turn, arrive, hold }
}
