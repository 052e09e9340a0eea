import { watch } from 'vue'
import { useLatest } from './use-latest'

/**
 * Loads something for a query at once, and again when the query changes. The old answer is then removed at once; without a query, nothing
 * is loaded. The options are those of `useLatest`.
 *
 *     const { answer, failure, refresh } = useLatestOf(() => query.value, asked => getReport(asked).then(contentOf), { of: 'bill' })
 */
export function useLatestOf<Query, Answer>(
  query: () => Query | undefined,
  request: (asked: Query) => Promise<Answer>,
  options?: Parameters<typeof useLatest<[Query], Answer>>[1],
) {
  const { answer, failure, loading, load, clear } = useLatest(request, options)
  async function refresh() {
    const asked = query()
    return asked === undefined ? clear() : load(asked)
  }
  watch(() => JSON.stringify(query()), refresh, { immediate: true })
  return { answer, failure, loading, refresh }
}
