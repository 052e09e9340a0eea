import { computed, reactive, shallowRef } from 'vue'
import { searchCustomers } from '@/core/calls/customers'
import type { Customer } from '@/core/records/customer'
import { useRows } from '@/kit/requests/use-rows'
import { convertSearch, type QuickChoice } from '@/salon/customer-list/quick-choice'
import { sorts, type CustomerSort } from '@/salon/customer-list/sorts'
import { useMemberListActions } from '@/salon/customer-list/use-member-list-actions'
import { useMemberListState } from '@/salon/customer-list/use-member-list-state'
import type { ListRequest } from '../list-request'
import { takeFirstPage } from '../open-list'

const sceneForm = 'memberList'

/**
 * The customers that the page was opened with, page by page, and the actions of the list. `keep` stores what the list shows, for
 * when the page is reloaded.
 */
export function useMemberList(first: ListRequest, keep: (request: ListRequest) => void = () => undefined) {
  const state = useMemberListState(first.defaultOpt)
  const request = shallowRef(first)
  const sort = shallowRef<CustomerSort | undefined>(sorts[first.sort ?? -1])
  /** The customer found in the search, who is shown without a request the first time. */
  let shown: Customer | undefined
  let ahead = takeFirstPage(first)

  const list = useRows<Customer>(async page => {
    const customers = ahead
    ahead = undefined
    await state.start()
    if (customers) return customers
    const { userInfo, search } = request.value
    if (userInfo && userInfo !== shown) {
      shown = userInfo
      return { code: 'SUCCESS', content: [userInfo], count: 1 }
    }
    if (userInfo) return searchCustomers({ customerIds: [userInfo.id], ...page, sceneForm })
    const scope = state.choice.value && convertSearch(state.choice.value)
    return searchCustomers({ ...scope, ...search, ...sort.value?.search, ...page, sceneForm })
  }, { of: 'customer' })
  const { rows, total, reload } = list
  const actions = useMemberListActions(state, rows, () => total.value ?? 0)

  function showSorted(now: ListRequest, order?: CustomerSort) {
    request.value = now
    sort.value = order
    const { userInfo, search, name, defaultOpt } = now
    keep({ userInfo, search, name, defaultOpt, sort: order && sorts.indexOf(order) })
    return reload()
  }

  /** Shows other customers, in the server's order. */
  const show = (now: ListRequest) => showSorted(now)

  function choose(choice: QuickChoice) {
    state.choose(choice)
    return show({})
  }

  const sortBy = (order: CustomerSort) => showSorted(request.value, order)

  const search = computed(() => request.value.search ?? {})
  return {
    list: reactive(list),
    state,
    actions,
    sort,
    /** What the shown customers have in common, unless they are all of the chosen shop and employees. */
    name: computed(() => request.value.name),
    /** Rows show tags if the customers were found by tags. */
    showsTags: computed(() => !!search.value.tags?.length),
    showsInvalid: computed(() => search.value.invalidCustomer === 'Y'),
    show,
    choose,
    sortBy,
  }
}
