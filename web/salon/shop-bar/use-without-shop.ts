import { computed, ref } from 'vue'
import { useModel } from '@/core/metadata/use-model'
import { metadata } from '@/core/services'
import { shopsFor } from './start-selection'

export const withoutShopText = '暂无可查看的门店'

/**
 * Returns a ref that is `true` if there is no shop that the user can see. It is `false` until the shops have loaded, also if they can't be
 * loaded.
 */
export function useWithoutShop() {
  const hasLoaded = ref(false)
  metadata.get(['shop']).then(
    () => (hasLoaded.value = true),
    () => undefined,
  )
  const shops = useModel('shop')
  return computed(() => hasLoaded.value && !metadata.getMuser().shopId && !shopsFor(shops.value, metadata.getShopAssigned()).length)
}
