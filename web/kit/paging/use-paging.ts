import { computed, reactive, shallowRef } from 'vue'
import { usePages } from './use-pages'

/** What a load function is told: which pull asked for it. */
export type PagingLoad = (asked: { optType: 'down' | 'up'; pageOptions?: PageOptions }) => Promise<unknown>
export type PageOptions = ReturnType<typeof usePages>['pageOptions']

/** What the list hands over when it appears. */
export interface Scroller {
  scrollTo(top: number, duration?: number): void
}

/**
 * Page numbers for pages that keep their rows themselves; where nothing speaks against it, `useRows` is shorter.
 *
 *     <refresh-list v-bind="optUp" @init="initScroller" @down="pullDownRefresh" @up="pullUpDoing">
 *
 * The promise of `load` must last until the page has arrived and `endHandler` was called: a load that is over without
 * that has failed, and its page is asked for again.
 */
export function usePaging(load?: PagingLoad) {
  const { pageOptions, state, failure, turn, arrive } = usePages()
  const scroller = shallowRef<Scroller>()

  const pullDownRefresh = () => turnBy('down')
  const pullUpDoing = () => turnBy('up')

  async function turnBy(optType: 'down' | 'up') {
    if (!load) pageOptions.pageNum = optType === 'up' ? pageOptions.pageNum + 1 : 1
    else if (optType === 'down') await turn('again', () => load({ optType }))
    else await turn('next', () => load({ optType, pageOptions }))
  }

  function setPageOptions(options: Partial<Pick<PageOptions, 'pageNum' | 'pageSize' | 'total'>>) {
    for (const name of ['pageNum', 'pageSize', 'total'] as const) pageOptions[name] = options[name] || pageOptions[name]
  }

  /**
   * Ends a load with the number of rows it brought. "endSuccess" offers one page beyond the last by `total`, for
   * servers whose total lags behind.
   */
  function endHandler(data: { length?: number; total?: number }, mode?: 'endBySize'): void
  function endHandler(data: number | undefined, mode: 'endByPage' | 'endSuccess'): void
  function endHandler(data: number | { length?: number; total?: number } | undefined, mode = 'endBySize') {
    if (typeof data === 'object') {
      pageOptions.total = data.total ?? 0
      return arrive(data.length ?? 0, held => held < pageOptions.total)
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
    /** Ends a load that has no figures. */
    endSuccess: () => void (state.value = 'more'),
    /** Begins again at the first page. */
    resetUpScroll() {
      scroller.value?.scrollTo(0)
      return pullDownRefresh()
    },
  }
}
