import { computed, ref, watch } from 'vue'
import type { TargetedCustomer } from '@/core/records/kpi'
import { contentOf } from '@/core/request/content-of'
import type { Id, Paging, Reply } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { usePagesOf } from '@/kit/requests/use-pages-of'
import { targetSubjects } from '../subjects'
import { hasTargets, type TargetKind } from './target-kinds'

/**
 * Loads customer targets page by page, like `usePagesOf`, but skips pages without a target of the shown `kind`, because the server's pages
 * contain cash and consumption targets together.
 */
export function useTargetPages<Query extends { shopId?: Id }, Content>(
  query: () => Query | undefined,
  request: (asked: Query & Paging) => Promise<Reply<Content>>,
  pageSize: number,
  { startKind = 'cash', customersOf }: { startKind?: TargetKind; customersOf: (content: Content) => TargetedCustomer[] },
) {
  const kind = ref(startKind)
  const { turnTo, ...pages } = usePagesOf(query, request, pageSize, targetSubjects)
  const { answer, current, total } = pages
  let isTurningBack = false
  /**
   * Whether the loaded page was found by `search`. No second search follows, because contradictory replies could cause endless
   * requests.
   */
  let wasFound = false

  /** Loads all customers with one request, and returns the numbers of the pages that have targets of the wanted kind. */
  const search = useLatest(async (asked: Query, size: number, wanted: TargetKind) => {
    const customers = customersOf(contentOf(await request({ ...asked, pageNum: 1, pageSize: size })))
    return customers.flatMap((customer, index) => (hasTargets(wanted)(customer) ? Math.floor(index / pageSize) + 1 : []))
  })

  watch([answer, kind], async ([now, chosen]) => {
    const isShown = !now || wasFound || total.value <= pageSize || customersOf(now.content).some(hasTargets(chosen))
    wasFound = false
    if (isShown) return search.clear()
    const found = await search.load(query()!, total.value, chosen)
    if (!found?.length || answer.value !== now) return
    const next = isTurningBack ? found.filter(page => page < current.value).at(-1) : found.find(page => page > current.value)
    wasFound = true
    void turnTo(next ?? found.at(isTurningBack ? -1 : 0)!)
  })

  /** Loads a page. If the page has no targets of the shown kind, the next page in the same direction that has some is loaded instead. */
  function turnPage(page: number) {
    isTurningBack = page < current.value
    wasFound = false
    return turnTo(page)
  }

  return { ...pages, loading: computed(() => pages.loading.value || search.loading.value), kind, turnPage }
}
