import { getBillDetail, type BillQuery } from '@/core/calls/bills'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { namedModels, getBillNames } from './names'

/**
 * Loads a bill at once, and again when a bill of its shop changes. If the names for the bill's ids can't be loaded, the bill is shown
 * without them.
 */
export function useBill(query: BillQuery) {
  const { answer, failure, loading, load } = useLatest(
    async () => {
      const models = metadata.get([...namedModels, 'merchantConfig'])
      const [bill, names, user] = await Promise.all([
        getBillDetail(query).then(contentOf),
        models.then(getBillNames, () => getBillNames({})),
        metadata.getUser(),
      ])
      return { bill, names, user }
    },
    { of: 'bill', shops: findShop },
  )
  function findShop(): Id | undefined {
    return answer.value?.bill.shopId
  }
  void load()
  return { answer, failure, loading, load }
}
