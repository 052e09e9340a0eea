import { computed, ref, shallowRef, watch } from 'vue'
import { searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import type { CustomerSearch } from '@/core/records/customer-lists'
import type { StaffUser } from '@/core/records/staff'
import type { Id } from '@/core/wire'
import { usePagesOf } from '@/kit/requests/use-pages-of'

export const customerFilters = { all: '员工全部顾客', planned: '已定目标顾客', unplanned: '未定目标顾客' } as const
type CustomerFilter = keyof typeof customerFilters

/**
 * Loads a beautician's customers page by page. `plannedIds` returns the ids of those with a plan. `onSeen` is called with the
 * customers of each page, unless the list is filtered.
 */
export function useOwnCustomers({ no, shopId }: StaffUser, plannedIds: () => Id[], onSeen: (customers: readonly Customer[]) => void) {
  const filter = ref<CustomerFilter>('all')
  const name = ref('')
  /**
   * The customers who had a plan when the filter was chosen. The filter keeps using these, so that the list doesn't change while the user
   * is planning.
   */
  const filteredBy = shallowRef<Id[]>([])

  function chooseFilter(chosen: CustomerFilter) {
    filteredBy.value = plannedIds()
    filter.value = chosen
  }

  const query = computed((): CustomerSearch | undefined => {
    const ids = filteredBy.value
    if (filter.value === 'planned' && !ids.length) return
    return {
      beauticianNos: [no],
      shopIds: shopId ? [shopId] : [],
      sceneForm: 'beauticianPhase',
      queryParam: name.value || undefined,
      ...(filter.value === 'planned' && { customerIds: ids }),
      ...(filter.value === 'unplanned' && ids.length && { excludeCustomerIds: ids }),
    }
  })
  const pages = usePagesOf(() => query.value, searchCustomers, 50, ['customer'])
  const customers = computed(() => pages.answer.value?.content ?? [])
  watch(customers, now => filter.value === 'all' && !name.value && onSeen(now))

  return {
    ...pages,
    customers,
    filter,
    chooseFilter,
    name,
    isEmpty: computed(() => !query.value || pages.answer.value?.content.length === 0),
  }
}
