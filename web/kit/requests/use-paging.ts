import { computed, reactive, shallowRef } from 'vue'
import { usePages } from './use-pages'

/** Loads a page. `optType` is "down" after the list was pulled down, and "up" after it was scrolled to its end. */
export type PagingLoad = (asked: { optType: 'down' | 'up'; pageOptions?: PageOptions }) => Promise<unknown>
export type PageOptions = ReturnType<typeof usePages>['pageOptions']

export interface Scroller {
  scrollTo(top: number, duration?: number): void
}

/**
 * Pagination for pages that store their rows themselves. Prefer `useRows`.
 *
 *     <refresh-list v-bind="optUp" @init="initScroller" @down="pullDownRefresh" @up="pullUpDoing">
 *
 * `load` must call `endHandler` before its promise resolves. Otherwise the page counts as failed and is loaded again.
 */
export function usePaging(load?: PagingLoad) {
  const { pageOptions, state, failure, loadPage, arrive } = usePages()
  const scroller = shallowRef<Scroller>()

  const pullDownRefresh = () => loadAfterPull('down')
  const pullUpDoing = () => loadAfterPull('up')

  /** Loads the first page again or the next one. Without `load`, only changes `pageNum`. */
  async function loadAfterPull(optType: 'down' | 'up') {
    if (!load) pageOptions.pageNum = optType === 'up' ? pageOptions.pageNum + 1 : 1
    else if (optType === 'down') await loadPage('again', () => load({ optType }))
    else await loadPage('next', () => load({ optType, pageOptions }))
  }

  function setPageOptions(options: Partial<Pick<PageOptions, 'pageNum' | 'pageSize' | 'total'>>) {
    for (const name of ['pageNum', 'pageSize', 'total'] as const) pageOptions[name] = options[name] || pageOptions[name]
  }

  /**
   * Ends a request with the number of its rows. "endSuccess" allows one page more than `total` says, for servers whose total is
   * outdated.
   */
  function endHandler(data: { length?: number; total?: number }, mode?: 'endBySize'): void
  function endHandler(data: number | undefined, mode: 'endByPage' | 'endSuccess'): void
  function endHandler(data: number | { length?: number; total?: number } | undefined, mode = 'endBySize') {
    if (typeof data === 'object') {
      pageOptions.total = data.total ?? 0
      return arrive(data.length ?? 0, rowCount => rowCount < pageOptions.total)
    }
    const pages = Math.ceil(pageOptions.total / pageOptions.pageSize)
    if (mode === 'endSuccess') pageOptions.count = data ?? 0
    arrive(data ?? 0, () => (mode === 'endSuccess' ? pageOptions.pageNum <= pages : pageOptions.pageNum < pages))
  }

  return {
    pageOptions,
    optUp: reactive({ state, failure, emptyText: '~已经到底啦~', emptyIcon: '', endText: '~没有更多数据啦~' }),
    scroller: computed(() => scroller.value),
    initScroller: (instance: Scroller) => void (scroller.value = instance),
    pullDownRefresh,
    pullUpDoing,
    setPageOptions,
    endHandler,
    /** Ends a request whose number of rows is unknown. */
    endSuccess: () => void (state.value = 'more'),
    resetUpScroll() {
      scroller.value?.scrollTo(0)
      return pullDownRefresh()
    },
  }
}
