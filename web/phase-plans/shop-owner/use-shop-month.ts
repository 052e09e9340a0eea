import { computed, ref, shallowRef } from 'vue'
import { dayEnd } from '@/core/format/dates'
import { monthOf, monthPeriod, monthsBetween, type Month } from '@/core/format/month'
import type { Shop } from '@/core/records/shop'
import { today } from '@/core/new-day'
import { useLatest } from '@/kit/requests/use-latest'
import { loadStartShop } from '../shared/start-shop'

/**
 * Manages the shop and month that a page shows: at first the current month of the user's shop or, for head office, of the first shop. Until
 * the user chooses a month, the period ends today.
 */
export function useShopMonth() {
  const { answer: start, failure, load } = useLatest(loadStartShop)
  void load()

  const chosenShop = shallowRef<Shop>()
  const shop = computed(() => chosenShop.value ?? start.value?.shop)

  const chosenMonth = ref<Month>()
  const month = computed({ get: () => chosenMonth.value ?? monthOf(today.value), set: picked => (chosenMonth.value = picked) })
  const period = computed(() => {
    const { start: startTime, end } = monthPeriod(month.value)
    return { startTime, endTime: chosenMonth.value ? end : dayEnd(today.value) }
  })

  return {
    shop,
    month,
    failure,
    user: computed(() => start.value?.user),
    scope: computed(() => shop.value && { shopId: shop.value.id, ...period.value }),
    isWithoutShop: computed(() => !!start.value && !shop.value),
    monthsAhead: computed(() => monthsBetween(monthOf(today.value), month.value)),
    chooseShop: (picked?: Shop) => void (chosenShop.value = picked),
    retry: load,
  }
}
export type ShopMonth = ReturnType<typeof useShopMonth>
