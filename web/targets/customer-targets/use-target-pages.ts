import { ref, watch } from 'vue'
import type { Paging, Reply } from '@/core/wire'
import { usePagesOf } from '@/kit/requests/use-pages-of'
import { targetSubjects } from '../subjects'
import type { TargetKind } from './target-kinds'

/**
 * Loads customer targets page by page. Each page from the server contains cash and consumption targets. Pages without any target of the
 * shown kind are skipped, in the direction in which the user turns the pages.
 */
export function useTargetPages<Query extends object, Content>(
  query: () => Query | undefined,
  request: (asked: Query & Paging) => Promise<Reply<Content>>,
  pageSize: number,
  { startKind = 'cash', hasKind }: { startKind?: TargetKind; hasKind: (content: Content, kind: TargetKind) => boolean },
) {
  const kind = ref(startKind)
  const { turnTo, ...pages } = usePagesOf(query, request, pageSize, targetSubjects)
  const { answer, current, total } = pages
  let step = 1
  /** Number of pages skipped in a row. Skipping ends when each page has been loaded once. */
  let skipped = 0

  watch([answer, kind], ([now, chosen], [, before]) => {
    if (chosen !== before) skipped = 0
    if (!now) return
    const count = Math.ceil(total.value / pageSize)
    if (hasKind(now.content, chosen)) [step, skipped] = [1, 0]
    else if (skipped < count - 1) {
      skipped++
      void turnTo(((current.value - 1 + step + count) % count) + 1)
    }
  })

  watch(
    () => JSON.stringify(query()),
    () => ([step, skipped] = [1, 0]),
  )

  function turnPage(page: number) {
    step = page < current.value ? -1 : 1
    skipped = 0
    return turnTo(page)
  }

  return { ...pages, kind, turnPage }
}
