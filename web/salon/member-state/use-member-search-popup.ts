import { ref } from 'vue'
import type { Id } from '@/core/wire'

/** State of the popup that searches a customer, or only asks for a keyword. `onChange` gets the chosen customer. */
export function useMemberSearchPopup<Customer extends { id?: Id }>(onChange: (customer?: Customer) => void) {
  const popSearch = ref(false)
  /** Whether the popup returns the keyword instead of a customer. */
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
