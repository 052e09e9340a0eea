import { computed, ref } from 'vue'
import { getCustomerDetail } from '@/core/calls/customers'
import type { Customer, CustomerDetail } from '@/core/records/customer'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/cures/use-latest'

/** A customer's record, first as the page before had it, then as the server has it now. */
export function useMemberDetail(known: Partial<Customer> & { id: Id }) {
  const { answer, failure, loading, load } = useLatest((id: Id) => getCustomerDetail({ id }).then(contentOf))
  const hasChanged = ref(false)
  void load(known.id)

  return {
    customer: computed((): CustomerDetail => answer.value ?? { name: '', ...known }),
    /** Whether all of her record is there. */
    isWhole: computed(() => !!answer.value),
    failure,
    loading,
    reload: () => load(known.id),
    /** Something of hers was saved: the page before hears of it. */
    async changed() {
      hasChanged.value = true
      await load(known.id)
    },
    /** What the page before has to know. */
    news: (): Partial<Customer> => (hasChanged.value && answer.value ? { ...answer.value } : {}),
  }
}
