import { getBillDetail, type BillQuery } from '@/core/calls/bills'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import { namedModels, namesIn } from './names'

/** Loads a bill with the signed-in user and the names of what it refers to. Without the names the bill is shown all the same. */
export function useBill(query: BillQuery) {
  const { answer, failure, loading, load } = useLatest(async () => {
    const models = metadata.get([...namedModels, 'merchantConfig'])
    const [bill, names, user] = await Promise.all([getBillDetail(query).then(contentOf), models.then(namesIn, () => namesIn({})), metadata.getUser()])
    return { bill, names, user }
  }, { of: 'bill' })
  void load()
  return { answer, failure, loading, load }
}
