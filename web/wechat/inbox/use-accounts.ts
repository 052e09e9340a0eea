import { computed, ref } from 'vue'
import { getShopWechats } from '@/core/calls/wechat-accounts'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { hasOnline } from '@/salon/service-accounts/use-shop-wechat'

/**
 * Lists the service accounts of a shop, those online first. If `load` fails, it neither rejects nor shows an error, and the list stays the
 * same. `account` is the account with the id `chosenId` or, if the shop has no such account, the first in the list.
 */
export function useAccounts(start?: Id) {
  const { answer, load, clear } = useLatest((shopId: Id) => getShopWechats({ shopId }).then(contentOf))
  const accounts = computed(() => {
    const all = answer.value?.shopWechats ?? []
    return [...all.filter(each => hasOnline([each])), ...all.filter(each => !hasOnline([each]))]
  })
  /** Id of the selected account. Set it to select another one, or to `undefined` for the first in the list. */
  const chosenId = ref(start)
  const account = computed(() => accounts.value.find(({ id }) => id === chosenId.value) ?? accounts.value[0])

  return {
    accounts,
    account,
    chosenId,
    load,
    clear,
    isOffline: computed(() => !!answer.value && !hasOnline(accounts.value)),
  }
}
