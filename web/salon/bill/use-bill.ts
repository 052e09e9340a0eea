import { getBillDetail, type BillQuery } from '@/core/calls/bills'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import { useLatest } from '@/kit/cures/use-latest'
import { namedModels, namesIn } from './names'

/** A bill with what it takes to show it: what its numbers stand for, and who looks at it. */
export function useBill(query: BillQuery) {
  const { answer, failure, loading, load } = useLatest(async () => {
    const models = metadata.get([...namedModels, 'merchantConfig'])
    // Without them the bill still shows, only without some names.
    const [bill, names, user] = await Promise.all([getBillDetail(query).then(contentOf), models.then(namesIn, () => namesIn({})), metadata.getUser()])
    return { bill, names, user }
  })
  void load()
  return { answer, failure, loading, load }
}
