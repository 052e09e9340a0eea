import { ref } from 'vue'
import type { Id } from '@/core/wire'

/** The popup that looks for a customer, or only for what to search for. `onChange` hears what has been found. */
export function useMemberSearchPopup<Customer extends { id?: Id }>(onChange: (customer?: Customer) => void) {
  const popSearch = ref(false)
  /** Whether it hands back the keyword. */
  const backParams = ref(false)
  const customerIds = ref<Id>(0)
  const keyword = ref('')

  return {
    popSearch,
    backParams,
    customerIds,
    keyword,
    setKeyWord: (word: string) => void (keyword.value = word),

    popSearchHandler(forKeyword = false) {
      backParams.value = forKeyword
      popSearch.value = true
    },

    getMember(customer: Customer) {
      if (!customer.id) return
      popSearch.value = false
      customerIds.value = customer.id
      onChange(customer)
    },

    hideSearchHandler(word = '') {
      popSearch.value = false
      if (!backParams.value) return
      keyword.value = word
      if (word) onChange()
    },
  }
}
