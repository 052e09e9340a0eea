import { computed, ref } from 'vue'
import { getShopWechats } from '@/core/calls/wechat-accounts'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { hasOnline } from '@/salon/service-accounts/use-shop-wechat'

/**
 * Manages the service accounts of a shop. They are loaded by `load(shopId)`, and sorted with those online first. `account` is the selected
 * one: at first the one with the id `start` or, if the shop has no such account, the first of the list.
 */
export function useAccounts(start?: Id) {
  const { answer, load, clear } = useLatest((shopId: Id) => getShopWechats({ shopId }).then(contentOf))
  const accounts = computed(() => {
    const all = answer.value?.shopWechats ?? []
    return [...all.filter(each => hasOnline([each])), ...all.filter(each => !hasOnline([each]))]
  })
  /** Id of the selected account. The first account is used if it is missing. */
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
